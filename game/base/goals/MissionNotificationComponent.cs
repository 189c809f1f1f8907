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

    /// <summary>Shows or hides the badge for the player's current mission. Returns whether the badge is shown.</summary>
    public bool CheckActiveNotification() => CheckActiveNotification(GameData.Get<RuntimePlayerMissionScriptable>().Data);

    /// <summary>Shows the badge if the mission leads the player to this place, otherwise hides it. Returns whether the badge is shown.</summary>
    public bool CheckActiveNotification(PlayerMissionData mission)
    {
        var isActive = LeadsToThisPlace(mission);
        var hasChanged = isActive != activeNotification;
        if (!hasChanged)
            return isActive;

        activeNotification = isActive;
        if (isActive)
        {
            var chapter = GameData.MissionSettings.GetChapterByOrder(mission.chapterOrder);
            ShowCharacter(chapter?.character ?? CharacterType.NONE);
        }

        ShowOrHideBadge();
        return isActive;
    }

    /// <summary>Returns whether the player can make progress with an unfinished mission at the place of this badge.</summary>
    bool LeadsToThisPlace(PlayerMissionData mission)
    {
        var isUnfinished = mission.status == MissionStatus.ONGOING && mission.progress != mission.goal;
        if (building == MissionNotificationLocation.NONE || !isUnfinished)
            return false;

        return mission.CreateMission()?.GetNotificationLocation() == building && !GameData.Player.isVisitingCity;
    }

    void ShowCharacter(CharacterType character)
    {
        var isFirstTime = centerNotification is null;
        if (isFirstTime)
            build(this);
        centerNotificationIcon?.FillCharacter(character, ExpressionType.NONE).Forget();
        sideNotificationIcon?.FillCharacter(character, ExpressionType.NONE).Forget();
    }

    /// <summary>Moves the badge to the side of the sign, or back to its middle.</summary>
    public void SetSideNotification(bool isAtSide)
    {
        isSideNotification = isAtSide;
        ShowOrHideBadge();
    }

    void ShowOrHideBadge() => UpdateNotificationGroups();

    /// <summary>Shows the badge in the middle of the sign or at its side, or hides it.</summary>
    void UpdateNotificationGroups()
    {
        centerNotification?.DoTween(activeNotification && !isSideNotification);
        sideNotification?.DoTween(activeNotification && isSideNotification);
    }
}
