namespace Vantor;

/// <summary>A badge at the place where the player can complete the current mission. It shows the character who gave the mission.</summary>
public class MissionNotificationComponent : Component
{
    /// <summary>The place at which this badge stands.</summary>
    public MissionNotificationLocation building;

    /// <summary>Creates <see cref="centerNotification"/> and <see cref="sideNotification"/>. Called when the badge is shown for the first time.</summary>
    public Action<MissionNotificationComponent> build = null!;

    public BaseTransition? centerNotification, sideNotification;
    public UICharacter? centerNotificationIcon, sideNotificationIcon;

    readonly Listeners listeners = new();
    bool isSideNotification;

    public bool activeNotification { get; private set; }

    protected override void OnCreated() => listeners.Add<OnPlayerMissionChange>(change => CheckActiveNotification(change.playerMissionData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetNotificationLocation(MissionNotificationLocation location) => building = location;

    public bool CheckActiveNotification() => CheckActiveNotification(GameData.Get<RuntimePlayerMissionScriptable>().Data);

    public bool CheckActiveNotification(PlayerMissionData mission)
    {
        var isActive = building != MissionNotificationLocation.NONE && mission.status == MissionStatus.ONGOING && mission.progress != mission.goal
            && mission.CreateMission()?.GetNotificationLocation() == building && !GameData.Player.isVisitingCity;
        if (isActive != activeNotification)
        {
            activeNotification = isActive;
            if (isActive)
                ShowCharacter(GameData.Get<SettingsMissionsScriptable>().Data.chapters.Find(chapter => chapter.order == mission.chapterOrder)?.character
                    ?? CharacterType.NONE);
            UpdateNotificationGroups();
        }

        return isActive;
    }

    void ShowCharacter(CharacterType character)
    {
        if (centerNotification is null)
            build(this);
        centerNotificationIcon?.FillCharacter(character, ExpressionType.NONE).Forget();
        sideNotificationIcon?.FillCharacter(character, ExpressionType.NONE).Forget();
    }

    /// <summary>Moves the badge to the side of the sign, or back to its middle.</summary>
    public void SetSideNotification(bool isAtSide)
    {
        isSideNotification = isAtSide;
        UpdateNotificationGroups();
    }

    void UpdateNotificationGroups()
    {
        centerNotification?.DoTween(activeNotification && !isSideNotification);
        sideNotification?.DoTween(activeNotification && isSideNotification);
    }
}
