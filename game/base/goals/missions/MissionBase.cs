namespace Vantor.Missions;

/// <summary>Describes a mission and its rewards, and takes the player to the place where it is done.</summary>
public abstract class MissionBase
{
    public PlayerMissionData playerMissionData { get; private set; } = null!;
    public MissionsChapterData missionsChapterData { get; private set; } = null!;
    public MissionData settingsMissionData { get; private set; } = null!;
    public RewardValueDataWithString[] rewards { get; private set; } = [];

    /// <summary>The first parameter of the mission, or an empty text.</summary>
    protected string FirstParameter => settingsMissionData.@params.FirstOrDefault() ?? "";

    protected string GoalText => HelperConvertAndFormat.FormatNumber(settingsMissionData.goal);

    internal MissionBase SetMission(PlayerMissionData record, MissionsChapterData chapter, MissionData mission)
    {
        playerMissionData = record;
        missionsChapterData = chapter;
        settingsMissionData = mission;
        rewards = GameData.MissionSettings.GetRewards(mission.rewardId) ?? [];
        return this;
    }

    /// <summary>Returns the description of the mission, or an empty text if an error occurs.</summary>
    public string GetMissionDescriptionText()
    {
        try
        {
            return GetDescription();
        }
        catch (Exception failure)
        {
            Log.Exception(failure, $"Exception missionId = {settingsMissionData.id}");
            return "";
        }
    }

    /// <summary>Returns the text that tells the player what to do. An override is needed if the text has more arguments than the goal's number.</summary>
    protected virtual string GetDescription() => FormatText(settingsMissionData.type.ToString(), GoalText);

    /// <summary>Returns one of the missions' texts with its arguments filled in.</summary>
    protected static string FormatText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Missions, key.ToLowerInvariant()), arguments);

    /// <summary>Returns what the character who gave the mission says about it.</summary>
    public string GetMissionContextText() => StringTables.Get(TextTables.MissionContext, settingsMissionData.contextLocalization);

    public bool IsCurrentMission() => playerMissionData.IsPlayerMission(missionsChapterData.order, settingsMissionData.order);

    /// <summary>Returns the place in the city that shows a badge while the mission isn't completed, or NONE.</summary>
    public virtual MissionNotificationLocation GetNotificationLocation() => MissionNotificationLocation.NONE;

    /// <summary>Returns whether a pin on the map shows the character who gave the mission. Called for each pin while the mission isn't completed.</summary>
    public virtual bool HasPinNotification(GameplayPinData pin) => pin.id == settingsMissionData.temporaryPin;

    /// <summary>Returns whether the mission has a button that leads to the place where it is done. Called when the mission is shown.</summary>
    public virtual bool HasGoTo() => true;

    /// <summary>Takes the player to the place where the mission is done. Called when the player taps the mission's button.</summary>
    public abstract void GoTo();
}

/// <summary>Used for types of missions that the game doesn't know. It can't take the player anywhere.</summary>
public class NotImplementedMission : MissionBase
{
    public override bool HasGoTo() => false;

    public override void GoTo() { }
}
