namespace Vantor;

/// <summary>Adds the page with the missions to the notice board.</summary>
public sealed class MissionsPageDefinition : HubTasksPageDefinition
{
    public override int TabOrderFromLeft => 1;

    public override HubTasksTab Tab => HubTasksTab.MISSIONS;

    public override string TabPageName => "IN_MISSIONS";

    public override string TabTitleTextKey => "tab_missions";

    public override int RequiredLevel => GameData.MissionSettings.GetMinimumLevel();

    public override int CountCollectableRewards() => GameData.PlayerMission.CanCollectMission() ? 1 : 0;

    public override bool HasNewGoals() => GameData.PlayerMission.IsNew();

    public override UIPage BuildPage(SceneObject parent) => MissionController.Build(parent);
}
