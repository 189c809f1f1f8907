namespace Vantor.Tutorial.Requirements;

/// <summary>Condition for a step of the tutorial: at least one chapter of missions is still locked.</summary>
public class WaitRequirementChaptersLocked : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        GameData.MissionSettings.chapters
            .Exists(static chapter => SettingsMissionsData.GetChapterState(chapter, GameData.PlayerMission) == MissionChapterState.LOCKED);
}
