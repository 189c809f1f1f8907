namespace Vantor.Tutorial;

/// <summary>The first tutorial stages, which guide a new player through the game step by step.</summary>
public static class GuidedTutorial
{
    /// <summary>The guided stages in the order in which they are played.</summary>
    public static readonly TutorialStageType[] GuidedStages =
        [TutorialStageType.FirstAuction, TutorialStageType.Pawnshop, TutorialStageType.Map,
            TutorialStageType.Inspect, TutorialStageType.Haul, TutorialStageType.Mission];

    static PlayerTutorialData Tutorials => GameData.Player.playerTutorials;

    /// <summary>True until the last guided stage is completed, also in the time between two of these stages.</summary>
    public static bool HasStagesLeft => GameData.TutorialSettings.IsTutorialEnabled(TutorialStageType.FirstAuction)
        && !Tutorials.CheckTutorialHasCompleted(GuidedStages[^1]);

    public static bool IsPlayingOrHasStagesLeft => HasStagesLeft || IsStagePlaying;

    /// <summary>True while a guided stage is playing.</summary>
    public static bool IsStagePlaying => IsGuided(HelperCore.GetCurrentTutorial());

    static bool IsGuided(TutorialStageType stage) => Array.IndexOf(GuidedStages, stage) >= 0;

    /// <summary>Plays a short melody after each guided stage, and a longer one after the last. Does nothing for other stages.</summary>
    public static void PlayStageMelody(TutorialStageType stage)
    {
        if (!IsGuided(stage))
            return;

        var isLastStage = stage == GuidedStages[^1];
        HelperCore.TriggerAudio(isLastStage ? "on_your_own" : "stage_learnt");
    }

    /// <summary>Marks all guided stages as completed, so that the player goes on without guidance.</summary>
    public static void Abort()
    {
        Tutorials.SetTutorialHasCompleted([.. GuidedStages]).Forget();
        Send(new OnGuidedTutorialAborted());

        // the view may have stayed near a building for the next step
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));

        var tutorialController = GameData.Get<RuntimePlayerTutorialScriptable>().currentTutorialController;
        var hasStoppedStage = tutorialController?.StopTutorial() == true;
        if (hasStoppedStage)
            return;

        // StopTutorial only does this if a stage was playing
        Tutorials.currentTutorial = TutorialStageType.None;
        Send(new OnTutorialChange(TutorialId.None));
    }
}
