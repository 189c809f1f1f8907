namespace Vantor;

/// <summary>One lot of the city: wild land, land for sale, or the ground on which the player builds.</summary>
public partial class LotView : Component, ITouchParts
{
    public SettingsLotScriptable settingsLot = null!;

    public float timeWaitEndFeedback = 0.3f;
    public PlayAudioData unlockLotSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT };

    readonly Listeners listeners = new();

    /// <summary>It belongs to the player whose city is shown.</summary>
    public bool unlocked { get; private set; }

    public IEnumerable<SceneObject> TouchParts => Object.GetAllInBranch<BoxCollider>().ConvertAll(static collider => collider.Object);

    static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    static RuntimeCityDoingFeedbackData Doing => Containers.Get<RuntimeCityBuildingDoingFeedbackScriptable>().Data;

    static bool IsVisiting => Player.isVisitingCity;

    protected override void OnCreated() => listeners.Add<TriggerChangePage>(OnPageChanged).Add<OnRecordsChanged>(_ => FollowPlayer());

    protected override void OnDestroyed() => listeners.RemoveAll();

    protected override void OnStarted() => InitializeLot();

    public void InitializeLot()
    {
        if (settingsLot.Data.locked)
            SetOffWorldCanvas();
        else if (!unlocked)
            SetLockedState(true);
    }

    void OnPageChanged(TriggerChangePage change)
    {
        if (change.pageState != CityPages.Main || settingsLot.Data.locked)
            return;
        if (unlocked)
            UpdateUnlockedPin();
        else
            SetLockedState(false);
    }

    /// <summary>Land is for sale as soon as the player has come far enough, and its sign says whether he can pay by now.</summary>
    void FollowPlayer()
    {
        if (!unlocked && !settingsLot.Data.locked && (CheckRequirements() != isForSale || lockedPin is { ActiveSelf: true } && CheckCosts() != isPinReady))
            SetLockedState(false);
    }

    // --- what it is

    public string GetId() => settingsLot.Data.id;

    public GridCell GetStartCell() => settingsLot.Data.startCell;

    public GridCell GetSizeLot() => settingsLot.Data.size;

    public System.Numerics.Vector3 GetCenterPosition() => Object.Position;

    public RequirementData[] GetRequirements() => settingsLot.Data.requirementsData;

    public CostData[] GetCosts() => settingsLot.Data.costsData;

    public RewardValueData[] GetRewards() => settingsLot.Data.rewardsData;

    public bool CheckRequirements() => Player.playerStatus.CheckRequirements(GetRequirements());

    public bool CheckCosts() => Player.playerWallet.CheckCosts(GetCosts());

    /// <summary>A building or a statue stands on it.</summary>
    public bool LotIsInUse() => Player.currentCity.CheckLotIsInUse(GetId());

    /// <summary>The number in front of its id; -1 without one.</summary>
    public int GetNumberLot() => int.TryParse(GetId().Split('_')[0], out var number) ? number : -1;

    // --- locked and unlocked

    /// <param name="force">Also when nothing about the player has changed.</param>
    void SetLockedState(bool force)
    {
        var isMet = CheckRequirements();
        if (force || isMet != isForSale)
            ShowLand(isMet);
        ShowLockedPins(isMet && !IsVisiting, CheckCosts);
        CheckLockedLotText();
    }

    /// <summary>Shows whether the lot belongs to the player; a purchase ends its sequence with this.</summary>
    public void UnlockLot(bool unlock, bool doFeedback)
    {
        if (!unlock)
        {
            ShowUnlocked(false);
            return;
        }
        unlocked = true;
        ShowUnlocked(true);
        UpdateUnlockedPin();
        if (doFeedback)
            StartRoutine(Unlock());
    }

    /// <summary>Begins the sequence of a purchase, before the server is asked.</summary>
    public void StartUnlockLotFeedback()
    {
        Send(new TriggerCameraFocusPosition(Object));
        Send(new TriggerCameraFocusZoom(CityCamera.CloseZoom));
        Send(new TriggerAudio(unlockLotSound));
        startEditModelFeedback.PlayFeedbacks();
    }

    /// <summary>The lot could not be bought: all is as before.</summary>
    public void CancelUnlockLotFeedback()
    {
        startEditModelFeedback.StopFeedbacks();
        AfterEndFeedback();
    }

    IEnumerator Unlock()
    {
        Doing.SetDoingFeedback(true);
        startEditModelFeedback.StopFeedbacks();
        endEditModelFeedback.PlayFeedbacks();
        yield return new WaitSeconds(timeWaitEndFeedback);
        AfterEndFeedback();
    }

    protected virtual void AfterEndFeedback()
    {
        Send(new TriggerCameraFocusZoom(returnOriginalZoom: true));
        Send(new TriggerChangePage(CityPages.Main));
        City.SetCityBuildingStatus(CityBuildingStatus.FREE);
        Doing.SetDoingFeedback(false);
    }

    /// <summary>A lot of which nothing is made yet says so.</summary>
    public void UpdateUnlockedPin() => ShowEmptyPin(unlocked && !IsVisiting && !LotIsInUse());

    // --- taps

    public void OnTapLot()
    {
        var page = Player.currentCity.HasLotSaveData(GetId()) ? CityPages.BuildMenu : CityPages.BuyLot;
        if (settingsLot.Data.locked || LotIsInUse())
            return;
        if (!ScenePages.Has(page))
        {
            CityPages.OpenPopup(ComingSoonPopup.PageName);
            return;
        }
        clickLotFeedback.PlayFeedbacks();
        City.SetSelectedLot(this);
        Send(page == CityPages.BuildMenu ? CityCamera.FocusAbove(Object) : CityCamera.FocusOn(Object));
        SetSelected(true);
        Send(new TriggerChangePage(page));
    }
}
