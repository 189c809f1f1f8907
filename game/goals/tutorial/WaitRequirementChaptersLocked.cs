namespace Vantor.Tutorial.Requirements;

/// <summary>Some chapter of favours is still to come.</summary>
public class WaitRequirementChaptersLocked : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        Containers.Get<SettingsMissionsScriptable>().Data.chapters.Exists(static chapter => SettingsMissionsData.GetChapterState(chapter, Player.playerMission) == MissionChapterState.LOCKED);
}
