namespace Vantor;

/// <summary>Small steps: one after another is bought while the button is held, and all of them are sent together when it is let go.</summary>
public partial class MinorUpgradeBuildingView : Component
{
    /// <summary>How much higher each further step of one hold sounds, and the highest.</summary>
    const float PitchStep = 0.05f, HighestPitch = 2;

    /// <summary>So long the first step stays alone: a slow tap is no holding yet.</summary>
    const float TapSeconds = 0.3f;

    /// <summary>The least seconds between two steps, and between two of their sounds.</summary>
    public float upgradeTimeFeedback = 0.1f, upgradeSoundsTimeFeedback = 0.1f;

    public PlayAudioData upgradeSound = new() { audioClip = AudioList.BUILDING_CONSTRUCT, useCustomPitch = true };
    public PlayAudioData finishUpgradeSound = new() { audioClip = AudioList.BUILD_UPGRADE };

    readonly Listeners listeners = new();
    BuildingSaveData? buildingSaveData;
    BuildingView? selectedBuilding;
    bool doingMinorUpgrades, sendingMinors, doingUpgradeSounds, holdCostMinorButton;

    /// <summary>Bought and not yet sent, and what was taken from the wallet for them.</summary>
    int minorIncreased, tempCosts;
    int levelDiffToSlot;

    /// <summary>The finger that is or was last on the button has bought something.</summary>
    bool hasBought;
    Routine? waitMinorUpgrade;

    /// <summary>Steps were bought that the server has not confirmed.</summary>
    public bool minorUpgradesPending { get; private set; }

    static PlayerWalletData Wallet => Containers.Get<RuntimePlayerWalletScriptable>().Data;

    static CityReferencesData City => Containers.Get<RuntimeCityReferencesScriptable>().Data;

    BuildingData? Level => buildingSaveData?.GetBuildingData();

    int Reached => (buildingSaveData?.minorLevel ?? 0) + minorIncreased;

    protected override void OnCreated() => listeners.Add<OnUpgradeMinorBuilding>(upgraded => OnAnswer(upgraded.buildingSaveData)).Add<OnRefusal>(_ =>
    {
        if (sendingMinors && buildingSaveData is { } unchanged)
            OnAnswer(unchanged);
    }).Add<OnHoldClick>(_ =>
    {
        if (holdCostMinorButton)
            DoMinorUpgrade();
    });

    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        GiveBack();
    }

    public void FillMinorView()
    {
        selectedBuilding = City.SelectedBuilding;
        buildingSaveData = Containers.Get<RuntimeUpgradingBuildingScriptable>().Data.buildingSaveData;
        if (Level is not { minorLevel: { } steps } level)
            return;
        upgradeTransition.DoTween(true);
        upgradeBt.FillCheckCostsButton(null, null, steps.costData);
        ShowBenefits(doFeedback: false);
        currentLevelElement.Show(level);
        nextLevelElement.Show(level.GetNextLevelBuilding()?.Data);
        bar.StartMinorBar(steps.amount, buildingSaveData!.minorLevel);
        FillUpgradeUntilSlot();
    }

    public void ResetView()
    {
        SendDoMinorUpgrade();
        upgradeTransition.DoTween(false);
        Array.ForEach(benefitBuildingViews, static row => row.ResetBenefitView());
    }

    /// <summary>What the next step would bring, and what the whole way costs.</summary>
    void ShowBenefits(bool doFeedback)
    {
        if (Level is not { } level)
            return;
        benefitBuildingViews.ShowRise((level, Reached), (level, Math.Min(Reached + 1, level.GetLastMinorLevel())), doFeedback);
        var next = level.GetNextLevelBuilding()?.Data;
        wholePrice.Object.Parent!.SetActive(next is not null);
        if (next is not null && level.minorLevel is { } steps)
            wholePrice.Fill(steps.GetCumulativeCost(level.GetLastMinorLevel() - Reached).Concat(next.finalCost)
                .GroupBy(static cost => cost.currencySubType, static (currency, costs) => Currencies.CreateCost(currency, costs.Sum(static cost => cost.price))));
    }

    // --- holding

    void OnHold(bool isHeld)
    {
        if (isHeld)
            OnStartHold();
        else
            SendDoMinorUpgrade();
    }

    public void OnStartHold()
    {
        (holdCostMinorButton, hasBought) = (true, false);
        // a short tap is one step
        DoMinorUpgrade();
    }

    void DoMinorUpgrade()
    {
        if (doingMinorUpgrades || sendingMinors || Level is not { minorLevel: { } steps } level)
            return;
        if (level.FullMinorLevels(Reached) || !Wallet.CheckCosts(steps.costData))
        {
            SendDoMinorUpgrade();
            return;
        }
        var pause = hasBought ? upgradeTimeFeedback : TapSeconds;
        minorUpgradesPending = doingMinorUpgrades = hasBought = true;
        minorIncreased++;
        PlaySounds();
        selectedBuilding.OrNone()?.SetDoingMinorUpgrade(true);
        var price = PlayerWalletData.GetSpecificCost(steps.costData, CurrencyType.SC, defaultAsZero: true)!.price;
        Wallet.AddTemporarySC(-price, doFeedback: false);
        tempCosts += price;
        ShowBenefits(doFeedback: true);
        bar.SetMinorBar(steps.amount, Reached);
        waitMinorUpgrade?.Stop();
        waitMinorUpgrade = StartRoutine(After(pause, () => doingMinorUpgrades = false));
    }

    void PlaySounds()
    {
        if (doingUpgradeSounds)
            return;
        doingUpgradeSounds = true;
        upgradeSound.pitch = MathF.Min(1 + PitchStep * (minorIncreased - 1), HighestPitch);
        Send(new TriggerAudio(upgradeSound));
        StartRoutine(After(upgradeSoundsTimeFeedback, () => doingUpgradeSounds = false));
    }

    static IEnumerator After(float seconds, Action then)
    {
        yield return new WaitSeconds(seconds);
        then();
    }

    /// <summary>The finger is gone, or the popup is: what was bought is sent.</summary>
    public void SendDoMinorUpgrade()
    {
        (holdCostMinorButton, doingMinorUpgrades) = (false, false);
        waitMinorUpgrade?.Stop();
        selectedBuilding.OrNone()?.SetDoingMinorUpgrade(false);
        if (sendingMinors || minorIncreased == 0)
            return;
        sendingMinors = true;
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(minorIncreased));
    }

    void OnAnswer(BuildingSaveData building)
    {
        GiveBack();
        (sendingMinors, minorUpgradesPending, minorIncreased) = (false, false, 0);
        if (!upgradeBuildingView.page.isPageEnabled || buildingSaveData?.playerBuildingId != building.playerBuildingId)
            return;
        buildingSaveData = building;
        if (building.FullMinorLevels(0))
        {
            upgradeBuildingView.FillMenu();
            return;
        }
        upgradeBt.FillCheckCostsButton(null, null, Level?.minorLevel?.costData);
        ShowBenefits(doFeedback: false);
        bar.SetMinorBar(Level?.GetLastMinorLevel() ?? 0, Reached);
        FillUpgradeUntilSlot();
    }

    /// <summary>The server has taken the price by now.</summary>
    void GiveBack()
    {
        if (tempCosts != 0)
            Wallet.AddTemporarySC(tempCosts, doFeedback: false, doCheck: false);
        tempCosts = 0;
    }

    // --- up to the next slot

    void FillUpgradeUntilSlot()
    {
        var next = Level?.GetMinorLevelForNextSlot(Reached) ?? -1;
        var isOffered = next != -1 && Level?.buildingType == BuildingType.DEPOSIT;
        costUntilSlotBtTransition.DoTween(isOffered);
        markerTransform.SetActive(isOffered);
        if (!isOffered)
            return;
        levelDiffToSlot = next - Reached;
        var share = Math.Clamp((float)next / Level!.GetLastMinorLevel(), 0, 1);
        markerTransform.Rect!.AnchorMin = markerTransform.Rect.AnchorMax = new(share, 1);
        upgradeUntilSlotBt.FillCheckCostsButton(DoMinorUpgradeUntilSlot, null, Level.minorLevel!.GetCumulativeCost(levelDiffToSlot));
    }

    public void DoMinorUpgradeUntilSlot()
    {
        if (minorUpgradesPending)
            return;
        (minorUpgradesPending, sendingMinors) = (true, true);
        Send(new TriggerAudio(finishUpgradeSound));
        Send(new TriggerUpgradeMinorBuilding(levelDiffToSlot));
        if (selectedBuilding.OrNone() is not { } building)
            return;
        building.SetDoingMinorUpgrade(true);
        StartRoutine(After(upgradeTimeFeedback, () => building.OrNone()?.SetDoingMinorUpgrade(false)));
    }
}
