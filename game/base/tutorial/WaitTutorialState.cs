namespace Vantor.Tutorial;

/// <summary>Waits until a step of the lesson that is playing has ended. A step that nobody plays has ended.</summary>
public sealed class WaitTutorialState(TutorialStageType stage, string step) : IWait
{
    readonly RuntimePlayerTutorialScriptable tutorials = Containers.Get<RuntimePlayerTutorialScriptable>();

    public bool KeepWaiting => tutorials.currentTutorialController?.IsPlaying(stage, step) == true;
}
