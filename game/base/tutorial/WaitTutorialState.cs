namespace Vantor.Tutorial;

/// <summary>Waits until a step of the current stage has ended. Doesn't wait if the stage isn't playing or has no such step.</summary>
public sealed class WaitTutorialState(TutorialStageType stage, string step) : IWait
{
    readonly RuntimePlayerTutorialScriptable tutorials = DataContainers.Get<RuntimePlayerTutorialScriptable>();

    public bool KeepWaiting => tutorials.currentTutorialController?.IsPlaying(stage, step) == true;
}
