namespace Vantor.Tutorial;

/// <summary>A tutorial step that shows nothing and waits until <see cref="TutorialStateBase.isDone"/> returns true.</summary>
public class WaitUntilDoneState : TutorialStateBase
{
    // in analytics events, a step of this class has this name, unless the stage gives it another one
    public WaitUntilDoneState() => tutorialName = "WaitDeedState";
}
