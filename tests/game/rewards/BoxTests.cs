using Tests.Engine.Ui;

namespace Tests.Game.Goals;

/// <summary>Tests how mystery boxes and other rewards from server responses are shown.</summary>
public sealed class BoxTests : UiTest
{
    readonly List<string> receivedEvents = [];
    readonly List<bool> newItemFlags = [];
    readonly UIPage quitPopup;

    public BoxTests()
    {
        quitPopup = new SceneObject("quit").Add<UIPage>();
        new SceneObject("pages").Add<PagesController>(pages => pages.quitGamePopup = quitPopup);
        new SceneObject("updates").Add<GameUpdateController>();
        new ModelThumbnailsFeature().AddTo(World);
        new RewardsFeature().AddTo(World);
        PersistentSystems.RegisterSystem(World, NewItemCollected.BuildForMysteryBoxes);
        PersistentSystems.CreateAllSystems(new SceneObject("lasting"));
        RecordEvents();
        StepWorld(5);
    }

    /// <summary>Records which boxes are opened, which items they show, and which new levels are announced.</summary>
    void RecordEvents()
    {
        EventManager.Instance.AddListener<TriggerRewardBox>(box => receivedEvents.Add(box.mysteryBoxId!));
        EventManager.Instance.AddListener<TriggerItemsPresentation>(presentation =>
        {
            receivedEvents.AddRange(presentation.items.Select(static item => item.itemConfigId));
            newItemFlags.AddRange(presentation.items.Select(static item => item.isNew));
        });
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => receivedEvents.Add("closed"));
        EventManager.Instance.AddListener<TriggerLevelUpFeedback>(levelUp => receivedEvents.Add($"level {levelUp.levelUpData.newLevel}"));
    }

    RewardsView CurrentRewardsView => World.Scenes.Find<RewardsView>(withInactive: true)!;

    static MysteryBoxData CreateBox(string id) => new()
    {
        mysteryboxConfigId = id,
        rewards =
        [
            new() { rewardType = EnumType.CURRENCY, rewardSubType = "SC", value = 200 },
            new() { rewardType = EnumType.ITEM, rewardSubType = "jade_frog", value = 2 },
        ],
    };

    static void ApplyResponse(int coins, int level, params List<MysteryBoxData> boxes)
    {
        var response = new GameResponseBase
        {
            playerWallet = new() { Coins = coins, Gems = 7 },
            playerStatus = new() { level = level },
            mysteryboxData = boxes,
        };
        EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(response, new()));
    }

    /// <summary>Presses Escape, Enter, the middle of the screen and "continue" in turn, as an impatient player does.</summary>
    void TapImpatiently()
    {
        for (var tap = 0; tap < 6; tap++)
        {
            PressKey(tap % 2 == 0 ? Key.Escape : Key.Enter);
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

    /// <summary>Presses the back key again and again, until this many mystery boxes have been closed.</summary>
    void PressBackUntilClosed(int boxCount, int maxPresses)
    {
        for (var press = 0; press < maxPresses && receivedEvents.Count(static entry => entry == "closed") < boxCount; press++)
        {
            PressKey(Key.Escape);
            StepWorld(60);
        }
    }

    [Fact]
    public void Mystery_boxes_of_two_responses_each_open_once_before_the_balances_change()
    {
        // the player hasn't found any item yet. The first response also contains a box that the settings don't know
        GameData.Catalog.FillRuntimeData(catalogSaveData: [], collectedRewards: [], GameData.Items);
        ApplyResponse(coins: 400, level: 3, CreateBox("bronze_box"), CreateBox("no_such_box"));
        ApplyResponse(coins: 600, level: 4, CreateBox("gold_box"));

        // adds an item to the album before its mystery box is opened; the item must still be shown as new
        GameData.Catalog.FillRuntimeData([new() { itemConfigId = "jade_frog" }], collectedRewards: [], GameData.Items);

        // the balance must not change until all boxes are open
        for (var round = 0; round < 30 && !receivedEvents.Contains("level 4"); round++)
        {
            Assert.Equal(0, GameData.Wallet.Coins);
            TapImpatiently();
        }

        TapImpatiently();

        // each box was opened once, and all were closed together
        var openedBoxes = receivedEvents.Where(static entry => entry.EndsWith("box", StringComparison.Ordinal));
        Assert.Equal(["bronze_box", "gold_box", "no_such_box"], openedBoxes.Order());
        Assert.Single(receivedEvents, static entry => entry == "closed");

        // the balances and the level are those of the second response
        Assert.Equal(600, GameData.Wallet.Coins);
        Assert.Equal(7, GameData.Wallet.Gems);
        Assert.Equal(4, GameData.PlayerStatus.level);

        // each of the three boxes contains two frogs, and only the very first is new
        Assert.Equal(6, receivedEvents.Count(static entry => entry == "jade_frog"));
        Assert.Equal([true, false, false, false, false, false], newItemFlags);
        Assert.False(CurrentRewardsView.rewardViewTransition.hasEntered);
    }

    [Fact]
    public void Mystery_box_can_be_opened_and_closed_with_the_back_key_alone()
    {
        ApplyResponse(coins: 400, level: 3, CreateBox("gold_box"));
        StepWorld(60);

        // the back key must not open the question about leaving the game
        PressKey(Key.Escape);
        StepWorld(140);
        Assert.False(quitPopup.isPageEnabled);

        // the next presses close the box, which updates the balance
        PressBackUntilClosed(boxCount: 1, maxPresses: 4);
        Assert.Equal(400, GameData.Wallet.Coins);
    }

    [Fact]
    public void Double_tap_on_the_last_mystery_box_item_presses_no_button_below()
    {
        // a button that fills the screen below the mystery box
        var presses = 0;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => presses++));

        // taps the middle of the screen until the box is closed
        var centre = World.Ui.ScreenSizeInPixels / 2;
        ApplyResponse(coins: 400, level: 3, CreateBox("gold_box"));
        StepWorld(60);
        while (!receivedEvents.Contains("closed"))
        {
            TapContinueIfShown();
            StepWorld(60);
            Tap(centre);
        }

        // the second tap of a double tap
        StepWorld(13);
        Tap(centre);
        Assert.Equal(0, presses);
    }

    [Fact]
    public void Animations_of_100_simultaneous_rewards_finish_within_seven_seconds()
    {
        var arrivedCount = 0;
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(_ => arrivedCount++);
        var rewards = Enumerable.Range(1, 100).Select(static amount => new RewardValueData { rewardSubType = CurrencyType.SC, value = amount });
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent([.. rewards.Select(static reward => new ParticleRewardData(reward))]));

        // 400 steps are 6.7 seconds
        StepWorld(400);
        Assert.Equal(100, arrivedCount);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(30, false)] // half a second
    public void Reward_reason_is_shown_only_for_rewards_that_follow_immediately(int stepsBetween, bool showsReason)
    {
        var reason = new LocalizedText(TextTables.Rewards, "earned_yesterday");
        EventManager.Instance.DispatchEvent(new TriggerRewardReason(reason));
        StepWorld(stepsBetween);
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent([new(new RewardValueData { rewardSubType = CurrencyType.SC, value = 40 })]));
        StepWorld(10);
        Assert.Equal(showsReason, World.Scenes.FindAll<TextualFeedbackFX>().Exists(words => words.text.Content == reason.GetText()));
    }

    [Fact]
    public void Mystery_box_opens_after_an_earlier_one_has_closed()
    {
        ApplyResponse(coins: 100, level: 3, CreateBox("gold_box"));
        PressBackUntilClosed(boxCount: 1, maxPresses: 30);
        Assert.Single(receivedEvents, static entry => entry == "closed");
        Assert.Equal(100, GameData.Wallet.Coins);

        // the second box must open and close as the first one did
        ApplyResponse(coins: 200, level: 3, CreateBox("gold_box"));
        PressBackUntilClosed(boxCount: 2, maxPresses: 30);
        Assert.Equal(2, receivedEvents.Count(static entry => entry == "closed"));
        Assert.Equal(200, GameData.Wallet.Coins);
    }

    [Fact]
    public void Game_restart_with_an_open_mystery_box_does_not_block_later_ones()
    {
        // recreates the systems while a box is open, as a restart of the game does
        ApplyResponse(coins: 100, level: 3, CreateBox("gold_box"));
        StepWorld(60);
        PersistentSystems.RecreateAllSystems(World);
        StepWorld(5);

        // the second box must open and close as usual
        receivedEvents.Clear();
        ApplyResponse(coins: 200, level: 3, CreateBox("gold_box"));
        PressBackUntilClosed(boxCount: 1, maxPresses: 30);
        Assert.Contains("closed", receivedEvents);
        Assert.Equal(200, GameData.Wallet.Coins);
    }
}
