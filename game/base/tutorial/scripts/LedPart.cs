namespace Vantor.Tutorial;

/// <summary>The stages by which a newcomer is led, until he can do without.</summary>
public static class LedPart
{
    public static readonly TutorialStageType[] Stages =
        [TutorialStageType.FirstAuction, TutorialStageType.Pawnshop, TutorialStageType.Map, TutorialStageType.Inspect, TutorialStageType.Haul, TutorialStageType.Mission];

    static PlayerTutorialData Tutorials => Containers.Get<RuntimePlayerDataScriptable>().Data.playerTutorials;

    /// <summary>Also between two stages. Whoever has had nothing to load yet learns that later, and isn't led meanwhile.</summary>
    public static bool IsOn => Containers.Get<SettingsTutorialsConfigScriptable>().Data.IsTutorialEnabled(TutorialStageType.FirstAuction) && !Tutorials.CheckTutorialHasCompleted(Stages[^1]);

    public static bool IsUnderWay => IsOn || IsLeading;

    /// <summary>The player is led right now.</summary>
    public static bool IsLeading => Array.IndexOf(Stages, HelperCore.GetCurrentTutorial()) >= 0;

    /// <summary>Each stage ends with a few notes, and the last with the whole tune.</summary>
    public static void Praise(TutorialStageType stage)
    {
        if (Array.IndexOf(Stages, stage) >= 0)
            HelperCore.TriggerAudio(stage == Stages[^1] ? "on_your_own" : "stage_learnt");
    }

    /// <summary>The player goes on alone. Whatever he is doing goes on like at any other time.</summary>
    public static void End()
    {
        Tutorials.SetTutorialHasCompleted([.. Stages]).Forget();
        Send(new OnLedPartLeft());
        if (Containers.Get<RuntimePlayerTutorialScriptable>().currentTutorialController?.StopTutorial() == true)
            return;
        Tutorials.currentTutorial = TutorialStageType.None;
        Send(new OnTutorialChange(TutorialId.None));
    }
}
