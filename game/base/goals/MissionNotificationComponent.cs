namespace Vantor;

/// <summary>Shows whoever gave the player his mission at the place where it is played: in the middle of a sign, or at its side while the sign has something to say itself.</summary>
public class MissionNotificationComponent : Component
{
    /// <summary>The place that this badge stands for.</summary>
    public MissionNotificationLocation building;

    /// <summary>Makes the two forms when a mission first comes here.</summary>
    public Action<MissionNotificationComponent> build = null!;

    public BaseTransition? centerNotification, sideNotification;
    public UICharacter? centerNotificationIcon, sideNotificationIcon;

    readonly Listeners listeners = new();
    bool isSideNotification;

    public bool activeNotification { get; private set; }

    protected override void OnCreated() => listeners.Add<OnPlayerMissionChange>(change => CheckActiveNotification(change.playerMissionData));

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetNotificationLocation(MissionNotificationLocation location) => building = location;

    public bool CheckActiveNotification() => CheckActiveNotification(Containers.Get<RuntimePlayerMissionScriptable>().Data);

    public bool CheckActiveNotification(PlayerMissionData mission)
    {
        var isActive = building != MissionNotificationLocation.NONE && mission.status == MissionStatus.ONGOING && mission.progress != mission.goal
            && mission.CreateMission()?.GetNotificationLocation() == building && !Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity;
        if (isActive != activeNotification)
        {
            activeNotification = isActive;
            if (isActive)
                ShowCharacter(Containers.Get<SettingsMissionsScriptable>().Data.chapters.Find(chapter => chapter.order == mission.chapterOrder)?.character ?? CharacterType.NONE);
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

    /// <summary>Makes room for what stands in the middle, or takes its place again.</summary>
    public void SetSideNotification(bool side)
    {
        isSideNotification = side;
        UpdateNotificationGroups();
    }

    void UpdateNotificationGroups()
    {
        centerNotification?.DoTween(activeNotification && !isSideNotification);
        sideNotification?.DoTween(activeNotification && isSideNotification);
    }
}
