namespace Vantor.Missions;

/// <summary>Presents one mission: in words, by its place in the town, and by the way there.</summary>
public abstract class MissionBase
{
    public PlayerMissionData playerMissionData { get; private set; } = null!;
    public MissionsChapterData missionsChapterData { get; private set; } = null!;
    public MissionData settingsMissionData { get; private set; } = null!;
    public RewardValueDataWithString[] rewards { get; private set; } = [];

    /// <summary>The first parameter; empty without one.</summary>
    protected string Parameter => settingsMissionData.@params.FirstOrDefault() ?? "";

    protected string Goal => HelperConvertAndFormat.FormatNumber(settingsMissionData.goal);

    internal MissionBase Fill(PlayerMissionData record, MissionsChapterData chapter, MissionData mission)
    {
        (playerMissionData, missionsChapterData, settingsMissionData) = (record, chapter, mission);
        rewards = Containers.Get<SettingsMissionsScriptable>().Data.GetRewards(mission.rewardId) ?? [];
        return this;
    }

    /// <summary>A mission that can't be described says nothing.</summary>
    public string GetMissionDescriptionText()
    {
        try
        {
            return Describe();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"Exception missionId = {settingsMissionData.id}");
            return "";
        }
    }

    protected virtual string Describe() => Say(settingsMissionData.type.ToString(), Goal);

    /// <summary>A text of the missions, filled.</summary>
    protected static string Say(string key, params ReadOnlySpan<object?> arguments) => TextFormat.Fill(StringTables.Get(Texts.Missions, key.ToLowerInvariant()), arguments);

    /// <summary>What the one who asks says about it.</summary>
    public string GetMissionContextText() => StringTables.Get(Texts.MissionContext, settingsMissionData.contextLocalization);

    public bool IsCurrentMission() => playerMissionData.IsPlayerMission(missionsChapterData.order, settingsMissionData.order);

    public virtual MissionNotificationLocation GetNotificationLocation() => MissionNotificationLocation.NONE;

    /// <summary>Whether a pin of the map bears the face of who asks.</summary>
    public virtual bool HasPinNotification(GameplayPinData pin) => pin.id == settingsMissionData.temporaryPin;

    public virtual bool HasGoTo() => true;

    public abstract void GoTo();
}

/// <summary>A mission that this game can't show the way to.</summary>
public class NotImplementedMission : MissionBase
{
    public override bool HasGoTo() => false;

    public override void GoTo() { }
}
