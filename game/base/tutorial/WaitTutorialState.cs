namespace Vantor.Tutorial;

/// <summary>Waits until a step of a tutorial stage has ended. Doesn't wait if the stage isn't playing or has no step with this name.</summary>
public sealed class WaitTutorialState(TutorialStageType stageType, string stepName) : IWaitCondition
{
    readonly RuntimePlayerTutorialScriptable tutorials = GameData.Get<RuntimePlayerTutorialScriptable>();

    public bool ShouldKeepWaiting => tutorials.currentTutorialController?.IsStepRunningOrAhead(stageType, stepName) == true;
}
