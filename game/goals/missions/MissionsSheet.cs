namespace Vantor;

/// <summary>The notice board's page of the missions.</summary>
public sealed class MissionsSheet : HubSheet
{
    public override int Order => 1;

    public override HubTasksTab Tab => HubTasksTab.MISSIONS;

    public override string Page => "IN_MISSIONS";

    public override string Title => "tab_missions";

    public override int UnlockLevel => Containers.Get<SettingsMissionsScriptable>().Data.GetMinimumLevel();

    public override int CountReady() => Player.playerMission.CanCollectMission() ? 1 : 0;

    public override bool HasNew() => Player.playerMission.IsNew();

    public override UIPage Build(SceneObject place) => MissionController.Build(place);
}
