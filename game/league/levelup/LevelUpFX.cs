namespace Vantor;

/// <summary>The page that presents a new player level. It shows the rewards first, then new buildings, then possible upgrades.</summary>
public partial class LevelUpFX : Component
{
    const float TurnDelaySeconds = 0.5f, RevealDelaySeconds = 0.2f, SecondsBetweenRewards = 0.15f;

    /// <summary>When the cells of the rewards disappear after the player has collected them. At this moment, their icons begin to fly to the top bar.</summary>
    const float RewardsLeaveDelaySeconds = 0.3f;

    /// <summary>The time in which the cells of the buildings disappear after the rewards, one after another.</summary>
    const float BuildingsLeaveSeconds = 0.35f;

    /// <summary>When the page closes after the player has collected the rewards. All cells have disappeared then.</summary>
    const float CloseDelaySeconds = 0.75f;

    /// <summary>How long the disc with the level flies from the top bar and back. It must be there before the icons of the rewards cross its place.</summary>
    const float DiscFlightSeconds = 0.45f;

    public AddressableScriptableReference<RuntimeLevelUpScriptable> levelUpScriptableReference = new();
    public UIPage page = null!;
    public Text txtLevel = null!;
    public ScrollView scrollRect = null!;
    public UIListHolderComponent uIListHolderComponent = null!, buildingsHolder = null!, upgradesHolder = null!;
    public AdButton adButton = null!;
    public ButtonUI claimButton = null!;
    public FeedbacksSystem levelUpFeedbacks = null!;
    public Confetti confetti = null!;

    /// <summary>The template of the reward cell for each currency. Rewards in other currencies are paid, but not shown.</summary>
    public Dictionary<CurrencyType, PooledTemplate<RewardValueCell>> rewardCellsPrefab = RewardCellFactory.CellTemplates;
    public PooledTemplate<LevelUpItemCell> unlockedBuildingLevelUpItemCellPrefab = newBuildingCellTemplate,
        upgradeBuildingLevelUpItemCellPrefab = upgradeCellTemplate;

    readonly AddressableController addressableController = new();
    readonly Dictionary<CurrencyType, SceneObject> rewardCards = [];
    SceneObject lightRays = null!;
    CanvasGroupTransition buttonFade = null!, titleFade = null!, rayFade = null!;
    bool isCollecting, isRevealing;

    /// <summary>The width for which the buildings are arranged. It changes with the shape of the game's window.</summary>
    float arrangedWidth;

    bool viewAd;

    /// <summary>True if the player has watched an ad, which doubles the rewards.</summary>
    bool HasWatchedAd
    {
        get => viewAd;
        set => viewAd = value;
    }

    RuntimeLevelUpData LevelUp => levelUpScriptableReference.Value.Data;

    /// <summary>The row with the cells of the rewards.</summary>
    UIListHolderComponent RewardsHolder
    {
        get => uIListHolderComponent;
        set => uIListHolderComponent = value;
    }

    protected override void OnCreated()
    {
        adButton.FillAdButton(OnCompleteRewardAd, text: "2x");
        page.onEnterPage.Add(OnEnterPage);
    }

    protected override void OnDisabled() => addressableController.ReleaseAll();

    /// <summary>Keeps the rays of light behind the place of the disc with the level, which depends on how much the page shows below it. Arranges the buildings
    /// again if the shape of the game's window has changed.</summary>
    protected override void OnStep()
    {
        var discPlace = LevelDisc.Parent!.Position;
        if (Vector3.Distance(lightRays.Position, discPlace) > 1)
            lightRays.Position = discPlace;

        if (arrangedWidth != ListWidth)
            ArrangeBuildings();
    }

    void OnEnterPage()
    {
        HasWatchedAd = false;

        // the buttons are invisible until the rewards have appeared. They can be pressed as soon as they fade in
        buttonFade.SetState(doEnable: false);
        SetButtonsEnabled(true);
        RemoveAllCells();
        FillRewardsLevelUp();

        // a disc with the old level comes from the top bar. CreateRewardsSlowly then turns it over, and the new level appears
        SetOldLevel();
        PlaceLevelDisc();
        StartRoutine(MoveLevelFromTopBar());
        levelUpFeedbacks.PlayFeedbacks();
        StartRoutine(nameof(CreateRewardsSlowly), CreateRewardsSlowly());
    }

    void RemoveAllCells()
    {
        addressableController.Clear();
        RewardsHolder.Clear();
        buildingsHolder.Clear();
        upgradesHolder.Clear();
        rewardCards.Clear();
    }

    /// <summary>The cells of all rewards, new buildings and possible upgrades.</summary>
    IEnumerable<SceneObject> AllCells => RewardsHolder.GetList().Concat(buildingsHolder.GetList()).Concat(upgradesHolder.GetList());

    /// <summary>Creates the cells for all rewards, new buildings and features, and possible upgrades. They appear later, one after another.</summary>
    void FillRewardsLevelUp()
    {
        AddRewards();
        AddUnlockedItems();
        AddPossibleUpgrades();
        ArrangeBuildings();

        // makes the cells invisibly small, so that they can grow when they appear. They already have their places
        foreach (var cell in AllCells)
            cell.Get<ScaleTransition>()?.SetState(doEnable: false);
    }

    /// <summary>Adds a cell for each reward, and remembers it, because the reward will fly from there to the top bar.</summary>
    void AddRewards()
    {
        var rewards = LevelUp.GetLevelUpData()?.rewardsData ?? [];

        // materials fly to a place left of the other balances. In this order, the icons don't cross each other on their way
        foreach (var reward in rewards.OrderBy(static reward => reward.rewardSubType is CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY))
        {
            // rewards without a cell of their own are paid, but not shown
            if (!rewardCellsPrefab.TryGetValue(reward.rewardSubType, out var template))
                continue;

            var cell = RewardsHolder.Spawn(template);
            cell.SetValue(reward.value);
            rewardCards[reward.rewardSubType] = cell.Object;
        }
    }

    /// <summary>Adds the cells of the new buildings, and then those of other new features.</summary>
    void AddUnlockedItems()
    {
        var items = LevelUp.GetUnlockedBuildings();
        items.AddRange(LevelUp.GetUnlockedFeatures());
        AddItemCells(items, buildingsHolder, template: unlockedBuildingLevelUpItemCellPrefab);
        scrollRect.Object.SetActive(items.Count > 0);
    }

    void AddPossibleUpgrades()
    {
        var upgrades = LevelUp.GetUpgradeBuildings();
        AddItemCells(upgrades, upgradesHolder, template: upgradeBuildingLevelUpItemCellPrefab);
        upgradesHolder.Object.SetActive(upgrades.Count > 0);
    }

    /// <summary>Adds a cell for each building or feature.</summary>
    void AddItemCells(List<LevelUpItem> items, UIListHolderComponent holder, PooledTemplate<LevelUpItemCell> template)
    {
        foreach (var item in items)
        {
            var cell = holder.Spawn(template);
            cell.Initialize(item).Forget();

            // the picture is released when this page closes
            addressableController.AddRelease(item.iconAsset);
        }
    }

    /// <summary>Shows the new level, and then all cells one after another.</summary>
    IEnumerator CreateRewardsSlowly()
    {
        isRevealing = true;
        yield return new WaitSeconds(TurnDelaySeconds);
        yield return TurnLevelDisc();
        yield return new WaitSeconds(RevealDelaySeconds);

        foreach (var cells in GroupCellsByAppearance())
        {
            foreach (var cell in cells)
                cell.Get<ScaleTransition>()?.Show();
            yield return new WaitSeconds(SecondsBetweenRewards);
        }

        EndReveal();
    }

    /// <summary>Returns the cells in groups that appear one after another: first those of the upper row, then those of the rows below it.</summary>
    SceneObject[][] GroupCellsByAppearance() =>
    [
        .. GroupFromMiddle(RewardsHolder.GetList()),
        .. GroupFromMiddle(buildingsHolder.GetList()),
        .. GroupFromMiddle(upgradesHolder.GetList()),
    ];

    /// <summary>Groups the cells of a row by their distance from its middle, so that the visible part of the row is always centred.</summary>
    static IEnumerable<SceneObject[]> GroupFromMiddle(List<SceneObject> row)
    {
        var middle = (row.Count - 1) / 2f;
        return row.Index()
            .GroupBy(cell => (int)MathF.Abs(cell.Index - middle), static cell => cell.Item)
            .OrderBy(static group => group.Key)
            .Select(static group => group.ToArray());
    }

    /// <summary>Shows the buttons, for which there is no use before the player has seen the rewards.</summary>
    void EndReveal()
    {
        isRevealing = false;
        ScrollToEnd();
        buttonFade.Show();
    }

    /// <summary>Ends the animation that shows the cells one after another, and shows the new level and all cells at once.</summary>
    void ShowAllCells()
    {
        if (!isRevealing)
            return;

        StopRoutine(nameof(CreateRewardsSlowly));
        World.Tweens.SkipToEnd(LevelDisc);
        ShowNewLevelDisc(turnSeconds: 0.2f);
        foreach (var cell in AllCells)
            cell.Get<ScaleTransition>()?.Show();
        EndReveal();
    }

    /// <summary>The disc with the player's level. It seems to turn over when it gets narrow and then wide again.</summary>
    SceneObject LevelDisc => txtLevel.Object.Parent!;

    /// <summary>Returns the disc to its place below the title, because it has flown to the top bar when the page was open before.</summary>
    void PlaceLevelDisc()
    {
        World.Tweens.Kill(LevelDisc);
        LevelDisc.LocalPosition = Vector3.Zero;
        LevelDisc.LocalScale = Vector3.One;
        titleFade.SetState(doEnable: true);
        rayFade.SetState(doEnable: true);
    }

    /// <summary>Turns over the disc with the player's old level. The new level is on its other side.</summary>
    IEnumerator TurnLevelDisc()
    {
        yield return LevelDisc.TweenScale(new(0.02f, 1, 1), 0.14f, Ease.QuadIn);
        confetti.Play();
        ShowNewLevelDisc(turnSeconds: 0.4f);
    }

    /// <summary>Shows the new level on the disc, and turns the disc from its current position to the front.</summary>
    void ShowNewLevelDisc(float turnSeconds)
    {
        SetNewLevel();
        LevelDisc.TweenScale(Vector3.One, turnSeconds, Ease.BackOut);
    }

    void ScrollToEnd() => scrollRect.ScrollPosition = Vector2.UnitX;

    public void SetOldLevel() => txtLevel.Content = $"{LevelUp.GetLevelUpData()?.oldLevel}";

    public void SetNewLevel() => txtLevel.Content = $"{LevelUp.GetLevelUpData()?.newLevel}";

    public void StopFeedbacks() => levelUpFeedbacks.StopFeedbacks();

    /// <summary>Collects the doubled rewards after the player has watched an ad.</summary>
    void OnCompleteRewardAd(OnShowAdEnd ad)
    {
        if (!ad.isWatchedUntilEnd)
            return;
        HasWatchedAd = true;
        CollectRewards();
    }

    /// <summary>Collects the rewards, unless a request for them is already running. After a failure the player can try again.</summary>
    public void CollectRewards()
    {
        if (!isCollecting)
            CollectAndClose().Forget();
    }

    async Task CollectAndClose()
    {
        SetButtonsEnabled(false);
        LevelUpResponse? response = null;
        try
        {
            response = await LevelUp.CollectRewards(HasWatchedAd);
        }
        finally
        {
            // lets the player try again if the request has failed
            if (response is null)
                SetButtonsEnabled(true);
        }

        if (response is null)
            return;

        if (HasWatchedAd)
            ShowDoubledRewards();

        // the rewards fly from their cells to the top bar
        Send(new TriggerRewardStartCards(rewardCards));
        var levelUp = LevelUp.GetLevelUpData();
        if (levelUp is not null)
            Send(new OnLevelUp(levelUp.oldLevel, levelUp.newLevel));
        await Close();
    }

    /// <summary>Shows on the cells what the player gets after an ad.</summary>
    void ShowDoubledRewards()
    {
        foreach (var reward in LevelUp.GetLevelUpData()?.rewardsData ?? [])
            rewardCards.GetValueOrDefault(reward.rewardSubType)?.Get<RewardValueCell>()!.SetValue(2 * reward.value);
    }

    /// <summary>Lets the player collect the rewards, or prevents it while a request for them is running.</summary>
    void SetButtonsEnabled(bool areEnabled)
    {
        isCollecting = !areEnabled;
        claimButton.SetEnabled(areEnabled);
        adButton.SetEnabledAdButton(areEnabled);
        if (areEnabled)
            adButton.ShowIfAvailable(CanDoubleRewards());
    }

    bool CanDoubleRewards()
    {
        var levelUp = LevelUp.GetLevelUpData();
        return levelUp is not null && PlayerLevelData.CanDoubleRewardsWithAd(levelUp.newLevel, GameData.Get<SettingsGlobalAdsScriptable>().Data);
    }

    async Task Close()
    {
        LevelUp.RemoveLevelUp();
        await Wait.NextFrame();
        if (!IsDestroyed)
            StartRoutine(WaitToClose());
    }

    /// <summary>Lets all parts of the page leave while the rewards fly to the top bar, and then closes the page.</summary>
    IEnumerator WaitToClose()
    {
        buttonFade.Hide();
        StartRoutine(MoveLevelToTopBar());
        StartRoutine(HideCells());
        yield return HelperCore.WaitForParticlesTask(UILoadingScreen.LoadingScreenType.INVISIBLE, CloseDelaySeconds);
        StopFeedbacks();
        ShowNewLevelInTopBar();
        Send(new TriggerClosePopup());
    }

    /// <summary>Lets the cells of the rewards disappear when their icons leave, and then the cells of the buildings one after another.</summary>
    IEnumerator HideCells()
    {
        yield return new WaitSeconds(RewardsLeaveDelaySeconds);
        foreach (var card in rewardCards.Values)
            card.Get<ScaleTransition>()?.Hide();

        SceneObject[] buildingCells = [.. buildingsHolder.GetList(), .. upgradesHolder.GetList()];
        foreach (var cell in buildingCells)
        {
            yield return new WaitSeconds(BuildingsLeaveSeconds / buildingCells.Length);
            cell.Get<ScaleTransition>()?.Hide();
        }
    }

    /// <summary>The player's level in the top bar.</summary>
    static SceneObject? SmallDisc => GameData.Get<RuntimeTopHudScriptable>().Data.topHudElementsDictionary
        .GetValueOrDefault(CurrencyType.EXPERIENCE)?.gameObject.NullIfDestroyed();

    /// <summary>Returns the scale at which the disc on the page is as large as the one in the top bar, which a tall window doesn't enlarge.</summary>
    Vector3 GetScaleInTopBar(SceneObject smallDisc) => new(smallDisc.Rect!.Size.X / (LevelDisc.Rect!.Size.X * PageEnlargement));

    /// <summary>Lets the disc with the old level come from the top bar to its place below the title.</summary>
    IEnumerator MoveLevelFromTopBar()
    {
        if (SmallDisc is not { } smallDisc)
            yield break;

        // the place of the disc is known after the first frame
        LevelDisc.LocalScale = Vector3.Zero;
        yield return null;

        // the page grows meanwhile, so the place of the disc still moves
        var place = LevelDisc.Parent!;
        LevelDisc.LocalScale = GetScaleInTopBar(smallDisc);
        LevelDisc.TweenScale(Vector3.One, DiscFlightSeconds, Ease.QuadInOut);
        LevelDisc.TweenValue(static () => 0, to: 1, progress => LevelDisc.Position = Vector3.Lerp(smallDisc.Position, place.Position, progress),
            DiscFlightSeconds, Ease.QuadInOut);
    }

    /// <summary>Lets the disc with the new level fly to the player's level in the top bar, which then changes.</summary>
    IEnumerator MoveLevelToTopBar()
    {
        titleFade.Hide();
        rayFade.Hide();
        var smallDisc = SmallDisc;
        if (smallDisc is not null)
        {
            LevelDisc.TweenScale(GetScaleInTopBar(smallDisc), DiscFlightSeconds, Ease.QuadInOut);
            yield return LevelDisc.TweenPosition(smallDisc.Position, DiscFlightSeconds, Ease.QuadInOut);
            smallDisc.PlayTapFeedback();
        }

        // the top bar replaces the old level by the new one now. The balances change when the icons of the rewards arrive there
        LevelDisc.LocalScale = Vector3.Zero;
        GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation = null;
        smallDisc?.GetInParents<UIXPTopHudEntry>()?.ShowCurrentAmount(doFeedback: true);
    }

    static void ShowNewLevelInTopBar()
    {
        GameData.Get<RuntimeTopHudScriptable>().Data.levelBeforePresentation = null;
        Send(new TriggerUpdateAllUpdatableValueEvent());
    }
}
