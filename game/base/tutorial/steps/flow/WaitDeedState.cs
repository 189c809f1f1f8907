namespace Vantor.Tutorial;

/// <summary>A tutorial step that shows nothing and waits until <see cref="TutorialStateBase.isDone"/> returns true.</summary>
public class WaitDeedState : TutorialStateBase;
