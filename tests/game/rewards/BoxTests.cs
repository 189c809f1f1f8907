using Tests.Engine.Ui;

namespace Tests.Game.Goals;

/// <summary>Tests how mystery boxes and other rewards from server responses are shown.</summary>
public sealed class BoxTests : UiTest
{
    const int GemsInResponses = 7;

    readonly List<string> openedBoxIds = [], shownItemIds = [];

    /// <summary>One entry for each shown item: true if the item was marked as new.</summary>
    readonly List<bool> newItemFlags = [];
    readonly List<int> announcedLevels = [];

    /// <summary>How often all open mystery boxes have been closed.</summary>
    int closeCount;

    readonly UIPage quitPopup;

    public BoxTests()
    {
        // the popup that asks whether to leave the game; the back key opens it if nothing else can be closed
        quitPopup = new SceneObject("quit").Add<UIPage>();
        new SceneObject("pages").Add<PagesController>(pages => pages.quitGamePopup = quitPopup);

        // the systems that apply responses and show the rewards in them
        new SceneObject("updates").Add<GameUpdateController>();
        new ModelThumbnailsFeature().AddTo(World);
        new RewardsFeature().AddTo(World);
        PersistentSystems.RegisterSystem(World, NewItemCollected.BuildForMysteryBoxes);
        PersistentSystems.CreateAllSystems(new SceneObject("lasting"));
        RecordEvents();
        StepWorld(5);
    }

    /// <summary>Records which mystery boxes are opened, which items they show, when all boxes are closed, and which new levels are announced.</summary>
    void RecordEvents()
    {
        EventManager.Instance.AddListener<TriggerRewardBox>(box => openedBoxIds.Add(box.mysteryBoxId!));
        EventManager.Instance.AddListener<TriggerItemsPresentation>(presentation =>
        {
            shownItemIds.AddRange(presentation.items.Select(static item => item.itemConfigId));
            newItemFlags.AddRange(presentation.items.Select(static item => item.isNew));
        });
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => closeCount++);
        EventManager.Instance.AddListener<TriggerLevelUpFeedback>(levelUp => announcedLevels.Add(levelUp.levelUpData.newLevel));
    }

    RewardsView CurrentRewardsView => World.Scenes.Find<RewardsView>(withInactive: true)!;

    /// <summary>Creates a mystery box that contains 200 coins and two jade frogs.</summary>
    static MysteryBoxData CreateBox(string id) => new()
    {
        mysteryboxConfigId = id,
        rewards =
        [
            new() { rewardType = EnumType.CURRENCY, rewardSubType = nameof(CurrencyType.SC), value = 200 },
            new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 2 },
        ],
    };

    static void SetDiscoveredItems(params string[] itemIds) => GameData.Catalog.FillRuntimeData(
        [.. itemIds.Select(static id => new CatalogSaveData { itemConfigId = id })], collectedRewards: [], GameData.Items);

    /// <summary>Lets the game apply a server response with the player's new balances and level, and with mystery boxes to open.</summary>
    static void ApplyResponse(int coins, int level, params List<MysteryBoxData> boxes)
    {
        var response = new GameResponseBase
        {
            playerWallet = new() { Coins = coins, Gems = GemsInResponses },
            playerStatus = new() { level = level },
            mysteryboxData = boxes,
        };
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(response));
    }

    /// <summary>Presses keys, the middle of the screen and "continue" many times in quick succession, as an impatient player does.</summary>
    void TapImpatiently()
    {
        Key[] keys = [Key.Escape, Key.Enter, Key.Escape, Key.Enter, Key.Escape, Key.Enter];
        foreach (var key in keys)
        {
            PressKey(key);
            Tap(World.Ui.ScreenSizeInPixels / 2);
            TapContinueIfShown();
        }

        StepWorld(30);
    }

    void PressKey(Key key)
    {
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: key));
        World.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: key));
    }

    void TapContinueIfShown()
    {
        if (World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true })
            Tap("continue");
    }

    /// <summary>Presses the back key again and again, until all open mystery boxes are closed. Gives up after too many presses.</summary>
    void PressBackUntilBoxesClose(int maxPresses)
    {
        var previousCloseCount = closeCount;
        for (var press = 0; press < maxPresses && closeCount == previousCloseCount; press++)
        {
            PressKey(Key.Escape);
            StepWorld(60);
        }
    }

    [Fact]
    public void Mystery_boxes_of_two_responses_each_open_once_before_the_balances_change()
    {
        // a player without any item gets three mystery boxes. The settings don't know one of them
        SetDiscoveredItems();
        ApplyResponse(coins: 400, level: 3, CreateBox("bronze_box"), CreateBox("no_such_box"));
        ApplyResponse(coins: 600, level: 4, CreateBox("gold_box"));

        // the catalog contains the frogs before their boxes are open. The first frog must still be shown as new
        SetDiscoveredItems("jade_frog");

        // the balance must not change until the player has opened all boxes
        for (var round = 0; round < 30 && !announcedLevels.Contains(4); round++)
        {
            Assert.Equal(0, GameData.Wallet.Coins);
            TapImpatiently();
        }

        TapImpatiently();

        // each box was opened once, and all were closed together
        Assert.Equal(["bronze_box", "gold_box", "no_such_box"], openedBoxIds.Order());
        Assert.Equal(1, closeCount);
        Assert.False(CurrentRewardsView.rewardViewTransition.hasEntered);

        // the balances and the level are those of the second response
        Assert.Equal(600, GameData.Wallet.Coins);
        Assert.Equal(GemsInResponses, GameData.Wallet.Gems);
        Assert.Equal(4, GameData.PlayerStatus.level);

        // each of the three boxes contains two frogs, and only the very first was shown as new
        Assert.Equal(3 * 2, shownItemIds.Count(static id => id == "jade_frog"));
        Assert.Equal([true, false, false, false, false, false], newItemFlags);
    }

    [Fact]
    public void Mystery_box_can_be_opened_and_closed_with_the_back_key_alone()
    {
        // shows a mystery box. It is still closed at first, so no sparks may fly
        ApplyResponse(coins: 400, level: 3, CreateBox("gold_box"));
        StepWorld(10);
        var lastSpark = CurrentRewardsView.boxAnimators["mysterybox-3_icon"].Object.Children.Last().Get<Image>()!;
        Assert.Equal(0f, lastSpark.Tint.A);

        // while the box is being opened, the back key must not open the question about leaving the game
        StepWorld(50);
        PressKey(Key.Escape);
        StepWorld(140);
        Assert.False(quitPopup.isPageEnabled);

        // the next presses must close the box, which updates the balance
        PressBackUntilBoxesClose(maxPresses: 4);
        Assert.Equal(400, GameData.Wallet.Coins);
    }

    [Fact]
    public void Double_taps_on_the_pages_of_a_mystery_box_press_no_button_below()
    {
        // fills the screen below the mystery box with a button
        var presses = 0;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => presses++));

        // shows a mystery box, and taps "continue" or the middle of the screen twice until the box is closed. The second tap must never reach the button
        const int StepsBetweenTaps = 13;
        var screenCentre = World.Ui.ScreenSizeInPixels / 2;
        ApplyResponse(coins: 400, level: 3, CreateBox("gold_box"));
        while (closeCount == 0)
        {
            StepWorld(60);
            var continueButton = World.Scenes.FindObject("continue");
            var place = continueButton is { IsActiveInHierarchy: true } ? continueButton.Rect!.WorldBounds.Centre : screenCentre;
            Tap(place);
            StepWorld(StepsBetweenTaps);
            Tap(place);
            StepWorld(60);
        }

        Assert.Equal(0, presses);
    }

    [Fact]
    public void Animations_of_100_simultaneous_rewards_finish_within_seven_seconds()
    {
        // the game sends this event when the icon of a reward has reached the balance
        var arrivedCount = 0;
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(_ => arrivedCount++);

        // the first reward is 1 coin, and the last one is 100 coins
        var rewards = Enumerable.Range(1, 100).Select(static coins => new RewardValueData { rewardSubType = CurrencyType.SC, value = coins });
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent([.. rewards.Select(static reward => new ParticleRewardData(reward))]));

        StepWorld(400); // 6.7 seconds
        Assert.Equal(100, arrivedCount);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, true)]
    [InlineData(30, false)] // half a second
    public void Reward_reason_is_shown_only_for_rewards_that_follow_immediately(int stepsBetween, bool showsReason)
    {
        var reason = new LocalizedText(TextTables.Rewards, "earned_yesterday");
        EventManager.Instance.DispatchEvent(new TriggerRewardReason(reason));
        StepWorld(stepsBetween);
        var reward = new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 };
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent([new(reward)]));
        StepWorld(10);

        // the reason is shown as a text that floats above the reward
        var isReasonShown = World.Scenes.FindAll<TextualFeedbackFX>().Exists(floatingText => floatingText.text.Content == reason.GetText());
        Assert.Equal(showsReason, isReasonShown);
    }

    [Fact]
    public void Mystery_box_opens_after_an_earlier_one_has_closed()
    {
        ApplyResponse(coins: 100, level: 3, CreateBox("gold_box"));
        PressBackUntilBoxesClose(maxPresses: 30);
        Assert.Equal(1, closeCount);
        Assert.Equal(100, GameData.Wallet.Coins);

        // the second box must open and close as the first one did
        ApplyResponse(coins: 200, level: 3, CreateBox("gold_box"));
        PressBackUntilBoxesClose(maxPresses: 30);
        Assert.Equal(2, closeCount);
        Assert.Equal(200, GameData.Wallet.Coins);
    }

    [Fact]
    public void Game_restart_with_an_open_mystery_box_does_not_block_later_ones()
    {
        ApplyResponse(coins: 100, level: 3, CreateBox("gold_box"));
        StepWorld(60);

        // recreates the systems while the first box is open, as a restart of the game does
        PersistentSystems.RecreateAllSystems(World);
        StepWorld(5);

        // the second box must open and close as usual
        var closeCountBefore = closeCount;
        ApplyResponse(coins: 200, level: 3, CreateBox("gold_box"));
        PressBackUntilBoxesClose(maxPresses: 30);
        Assert.True(closeCount > closeCountBefore);
        Assert.Equal(200, GameData.Wallet.Coins);
    }
}
