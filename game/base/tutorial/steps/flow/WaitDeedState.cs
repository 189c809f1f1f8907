namespace Vantor.Tutorial;

/// <summary>Waits until <see cref="TutorialStateBase.isDone"/> is true, without showing anything.</summary>
public class WaitDeedState : TutorialStateBase;
