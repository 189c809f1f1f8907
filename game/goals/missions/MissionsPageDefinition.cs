namespace Vantor;

/// <summary>Adds the page with the missions to the notice board.</summary>
public sealed class MissionsPageDefinition : HubPageDefinition
{
    public override int Order => 1;

    public override HubTasksTab Tab => HubTasksTab.MISSIONS;

    public override string SubPageName => "IN_MISSIONS";

    public override string TitleKey => "tab_missions";

    public override int UnlockLevel => DataContainers.Get<SettingsMissionsScriptable>().Data.GetMinimumLevel();

    public override int CountCollectableRewards() => Player.playerMission.CanCollectMission() ? 1 : 0;

    public override bool HasNewGoals() => Player.playerMission.IsNew();

    public override UIPage Build(SceneObject parent) => MissionController.Build(parent);
}
