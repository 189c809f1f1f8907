namespace Vantor.Tutorial;

/// <summary>Waits for a deed without a word.</summary>
public class WaitDeedState : TutorialStateBase;
