namespace Vantor;

/// <summary>The manager of one house: offers him, shows that he works, and lets him go when his time is up.</summary>
public sealed class ManagerController : Component
{
    const string MANAGER_FREE_OPTION_KEY = "{0}_manager_free_option_ended", MANAGER_POPUP_TRIGGER_KEY = "{0}_manager_popup_retrigger";

    public ManagerIcon managerIcon = null!;
    public PopUpManager popUpManager = null!;

    /// <summary>Runs while he works.</summary>
    public TimerUI managerEffectTimer = null!;

    readonly Listeners listeners = new();
    BaseManagerConfig managerConfig = new();
    BaseManagerSaveData managerData = new();
    string buildingId = "";

    /// <summary>He has come or gone.</summary>
    public event Action<bool>? OnVisualUpdate;

    /// <summary>The server has changed his record, and with it the waits of his house.</summary>
    public event Action? OnBoughtResponse;

    /// <summary>He may offer himself now, if it suits the page.</summary>
    public event Action? OnCheckManagerPopUpTrigger;

    /// <summary>The player has come far enough for him.</summary>
    public bool ManagerUnlocked { get; private set; }

    /// <summary>Whether who can be hired may be seen now; one at work always is.</summary>
    public bool OffersHimself
    {
        get;
        set
        {
            field = value;
            ShowIcon();
        }
    } = true;

    /// <summary>What he takes off prices and waits now.</summary>
    public ManagerDiscount Discount => managerData.GetDiscount(managerConfig);

    /// <summary>He doesn't apply by himself before then.</summary>
    public static void Postpone(string buildingId, DateTime until) => PlayerPrefs.SetObject(TextFormat.Fill(MANAGER_POPUP_TRIGGER_KEY, buildingId), until);

    string FreeKey => TextFormat.Fill(MANAGER_FREE_OPTION_KEY, buildingId);

    string TriggerKey => TextFormat.Fill(MANAGER_POPUP_TRIGGER_KEY, buildingId);

    /// <param name="windows">Lies over the page.</param>
    /// <param name="letter">With which he applies.</param>
    public static ManagerController Build(SceneObject page, SceneObject windows, CharacterType who, LocalizedText letter) => page.Child("manager").Filling().Add<ManagerController>(one =>
    {
        one.popUpManager = PopUpManager.Build(windows, who, letter);
        one.managerIcon = ManagerIcon.Build(one.Object, who, one.OpenPopUp);
        one.managerEffectTimer = one.Object.Child("work").Add<TimerUI>();
    });

    protected override void OnCreated() => listeners
        .Add<OnManagerBuffUpdated>(UpdateManagerData)
        .Add<OnManagerBuffBought>(static _ => HelperCore.TriggerAudio("manager_comes"))
        .Add<TriggerLevelUpFeedback>(_ => OnLevelUp().Forget());

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <param name="buildingId">Names the house in what this device remembers.</param>
    public void InitializeManager(BaseManagerConfig managerConfig, BaseManagerSaveData managerData, string buildingId, string iconLocalized, string popUpLocalized)
    {
        (this.managerConfig, this.managerData, this.buildingId) = (managerConfig, managerData, buildingId);
        popUpManager.Init(managerConfig, managerData, popUpLocalized, IsFree);
        popUpManager.OnFreeTrialDismissed = EndFreeOffer;
        ManagerUnlocked = CheckUnlocked();
        managerIcon.iconTxt.Content = iconLocalized;
        ShowWork();
        if (managerConfig.IsManagerActive && ManagerUnlocked && !managerData.IsActive && GameTimeController.GetServerCurrentTime() >= NextOffer)
            OnCheckManagerPopUpTrigger?.Invoke();
    }

    DateTime NextOffer => PlayerPrefs.GetObject(TriggerKey, DateTime.MinValue);

    bool IsFree => managerConfig.firstTimeFreeOptionConfig.isActive && managerData.hasBoughtCounter == 0 && PlayerPrefs.GetInt(FreeKey) == 0;

    bool CheckUnlocked() => Containers.Get<RuntimePlayerStatusScriptable>().Data.CheckRequirements(managerConfig.showWhen);

    void ShowWork()
    {
        var isActive = managerData.IsActive;
        ShowIcon();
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
        ShowWork();
    }

    /// <summary>Whoever can be hired is first seen when there is work for him.</summary>
    void ShowIcon()
    {
        var isShown = managerData.IsActive || OffersHimself && managerConfig.IsManagerActive && ManagerUnlocked && NextOffer != DateTime.MinValue;
        if (managerIcon.iconTransition.hasEntered != isShown)
            managerIcon.iconTransition.DoTween(isShown);
    }

    /// <summary>There is work for him: whoever looks for help finds him, before he applies.</summary>
    public void ShowHimself()
    {
        if (!ManagerUnlocked || NextOffer != DateTime.MinValue || HelperCore.HasTutorial())
            return;
        Postpone(buildingId, GameTimeController.GetServerCurrentTime());
        ShowIcon();
    }

    /// <summary>He applies by himself, but never into a lesson.</summary>
    public void TriggerManagerPopUp()
    {
        if (managerData.IsActive || HelperCore.HasTutorial())
            return;
        FirstGlance.Guard().Forget();
        OpenPopUp();
    }

    void OpenPopUp()
    {
        Postpone(buildingId, GameTimeController.GetServerCurrentTime().AddMinutes(managerConfig.automaticPopupShowAgainCooldownInMinutes));
        ShowIcon();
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
        ShowWork();
        OnBoughtResponse?.Invoke();
    }

    async Task OnLevelUp()
    {
        // the answer that tells of it is applied right after
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || ManagerUnlocked || !CheckUnlocked())
            return;
        ManagerUnlocked = true;
        ShowIcon();
    }
}
