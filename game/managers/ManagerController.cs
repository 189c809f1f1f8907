namespace Vantor;

/// <summary>Controls the manager that the player can hire for a building: shows the offer and the remaining time, and ends the manager's work.</summary>
public sealed class ManagerController : Component
{
    const string MANAGER_FREE_OPTION_KEY = "{0}_manager_free_option_ended", MANAGER_POPUP_TRIGGER_KEY = "{0}_manager_popup_retrigger";

    public ManagerIcon managerIcon = null!;
    public PopUpManager popUpManager = null!;

    /// <summary>The timer that runs while the manager is at work.</summary>
    public TimerUI managerEffectTimer = null!;

    readonly Listeners listeners = new();
    BaseManagerConfig managerConfig = new();
    BaseManagerSaveData managerData = new();
    string buildingId = "";

    /// <summary>Raised when the manager's icon has been updated. The argument is true if the manager is at work.</summary>
    public event Action<bool>? OnVisualUpdate;

    /// <summary>Raised when the server has changed the manager's data. The waiting times in the building may then have changed, too.</summary>
    public event Action? OnBoughtResponse;

    /// <summary>Raised when the popup with the manager's offer may open by itself.
    /// The page calls <see cref="TriggerManagerPopUp"/> if the manager would be useful now.</summary>
    public event Action? OnCheckManagerPopUpTrigger;

    /// <summary>True if the player meets the requirements for this manager.</summary>
    public bool ManagerUnlocked { get; private set; }

    /// <summary>True if the offer to hire the manager may be shown now. A manager at work is always shown.</summary>
    public bool IsOfferVisible
    {
        get;
        set
        {
            field = value;
            UpdateIcon();
        }
    } = true;

    /// <summary>The manager's current discount on prices and waiting times.</summary>
    public ManagerDiscount Discount => managerData.GetDiscount(managerConfig);

    /// <summary>Sets the time before which the manager's popup doesn't open by itself.</summary>
    public static void PostponePopup(string buildingId, DateTime until) => PlayerPrefs.SetObject(TextFormat.Fill(MANAGER_POPUP_TRIGGER_KEY, buildingId), until);

    string FreeKey => TextFormat.Fill(MANAGER_FREE_OPTION_KEY, buildingId);

    string TriggerKey => TextFormat.Fill(MANAGER_POPUP_TRIGGER_KEY, buildingId);

    /// <param name="popupParent">Parent of the popup, above the page.</param>
    /// <param name="letter">The text of the manager's letter of application.</param>
    public static ManagerController Build(SceneObject page, SceneObject popupParent, CharacterType character, LocalizedText letter) =>
        page.Child("manager").FillParent().Add<ManagerController>(controller =>
        {
            controller.popUpManager = PopUpManager.Build(popupParent, character, letter);
            controller.managerIcon = ManagerIcon.Build(controller.Object, character, controller.OpenPopUp);
            controller.managerEffectTimer = controller.Object.Child("work").Add<TimerUI>();
        });

    protected override void OnCreated() => listeners
        .Add<OnManagerBuffUpdated>(UpdateManagerData)
        .Add<OnManagerBuffBought>(static _ => HelperCore.TriggerAudio("manager_comes"))
        .Add<TriggerLevelUpFeedback>(_ => OnLevelUp().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <param name="buildingId">Name of the building in the settings that are stored on this device.</param>
    public void InitializeManager(BaseManagerConfig managerConfig, BaseManagerSaveData managerData,
        string buildingId, string iconLocalized, string popUpLocalized)
    {
        (this.managerConfig, this.managerData, this.buildingId) = (managerConfig, managerData, buildingId);
        popUpManager.Init(managerConfig, managerData, popUpLocalized, IsFree);
        popUpManager.OnFreeTrialDismissed = EndFreeOffer;
        ManagerUnlocked = CheckUnlocked();
        managerIcon.iconTxt.Content = iconLocalized;
        UpdateState();
        if (managerConfig.IsManagerActive && ManagerUnlocked && !managerData.IsActive && GameTimeController.GetServerCurrentTime() >= NextOffer)
            OnCheckManagerPopUpTrigger?.Invoke();
    }

    DateTime NextOffer => PlayerPrefs.GetObject(TriggerKey, DateTime.MinValue);

    bool IsFree => managerConfig.firstTimeFreeOptionConfig.isActive && managerData.hasBoughtCounter == 0 && PlayerPrefs.GetInt(FreeKey) == 0;

    bool CheckUnlocked() => DataContainers.Get<RuntimePlayerStatusScriptable>().Data.CheckRequirements(managerConfig.showWhen);

    void UpdateState()
    {
        var isActive = managerData.IsActive;
        UpdateIcon();
        if (isActive)
        {
            managerIcon.ChangeState(managerData.hiredOn, managerData.expirationDate, Discount);
            managerEffectTimer.SetTimer(managerData.expirationDate, DisableManager);
        }
        else
            managerIcon.EndTimer();
        OnVisualUpdate?.Invoke(isActive);
    }

    void DisableManager()
    {
        popUpManager.Init(managerConfig, managerData, null, IsFree);
        UpdateState();
    }

    /// <summary>Shows the manager's icon if the manager is at work, or can be hired and has been offered before.</summary>
    void UpdateIcon()
    {
        var isShown = managerData.IsActive || IsOfferVisible && managerConfig.IsManagerActive && ManagerUnlocked && NextOffer != DateTime.MinValue;
        if (managerIcon.iconTransition.hasEntered != isShown)
            managerIcon.iconTransition.DoTween(isShown);
    }

    /// <summary>Shows the manager's icon for the first time, because the manager would be useful now.</summary>
    public void ShowFirstTime()
    {
        if (!ManagerUnlocked || NextOffer != DateTime.MinValue || HelperCore.HasTutorial())
            return;
        PostponePopup(buildingId, GameTimeController.GetServerCurrentTime());
        UpdateIcon();
    }

    /// <summary>Opens the manager's popup by itself, but not during a tutorial.</summary>
    public void TriggerManagerPopUp()
    {
        if (managerData.IsActive || HelperCore.HasTutorial())
            return;
        AutomaticPopupGuard.BlockTaps().Forget();
        OpenPopUp();
    }

    void OpenPopUp()
    {
        PostponePopup(buildingId, GameTimeController.GetServerCurrentTime().AddMinutes(managerConfig.automaticPopupShowAgainCooldownInMinutes));
        UpdateIcon();
        popUpManager.TogglePopUp(true);
    }

    void EndFreeOffer()
    {
        if (!managerConfig.firstTimeFreeOptionConfig.isFreeOnlyOnFirstTimeSeen)
            return;
        PlayerPrefs.SetInt(FreeKey, -1);
        popUpManager.Init(managerConfig, managerData, null, freeTrialAvailable: false);
    }

    void UpdateManagerData(OnManagerBuffUpdated updated)
    {
        if (updated.baseManagerSaveData.id != managerData.id)
            return;
        managerData = updated.baseManagerSaveData;
        popUpManager.Init(managerConfig, managerData, null, IsFree);
        UpdateState();
        OnBoughtResponse?.Invoke();
    }

    async Task OnLevelUp()
    {
        // waits for the next frame, because the player's new level is applied right after this event
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || ManagerUnlocked || !CheckUnlocked())
            return;
        ManagerUnlocked = true;
        UpdateIcon();
    }
}
