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
        EventManager.Instance.AddListener<TriggerRewardBox>(box => receivedEvents.Add(box.mysteryBoxId!));
        EventManager.Instance.AddListener<TriggerItemsPresentation>(e => receivedEvents.AddRange(e.items.Select(static item => item.itemConfigId)));
        EventManager.Instance.AddListener<TriggerItemsPresentation>(e => newItemFlags.AddRange(e.items.Select(static item => item.isNew)));
        EventManager.Instance.AddListener<OnAllMysteryBoxClose>(_ => receivedEvents.Add("closed"));
        EventManager.Instance.AddListener<TriggerLevelUpFeedback>(e => receivedEvents.Add($"level {e.levelUpData.newLevel}"));
        StepWorld(5);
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

    static void ApplyResponse(int coins, int level, params List<MysteryBoxData> boxes) => EventManager.Instance.DispatchEvent(new OnDeserializeGameResponse(
        new GameResponseBase { playerWallet = new() { Coins = coins, Gems = 7 }, playerStatus = new() { level = level }, mysteryboxData = boxes }, new()));

    void TapRandomButtons()
    {
        for (var tap = 0; tap < 6; tap++)
        {
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.AddEvent(new InputEvent(kind, default, Key: tap % 2 == 0 ? Key.Escape : Key.Enter));
            Tap(World.Ui.ScreenSizeInPixels / 2);
            if (World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true })
                Tap("continue");
        }

        StepWorld(30);
    }

    [Fact]
    public void Mystery_boxes_of_two_responses_each_open_once_before_the_balances_change()
    {
        GameData.Catalog.FillRuntimeData([], [], GameData.Items);
        ApplyResponse(400, 3, CreateBox("bronze_box"), CreateBox("no_such_box"));
        ApplyResponse(600, 4, CreateBox("gold_box"));

        // adds an item to the album before its mystery box is opened; the item must still be shown as new
        GameData.Catalog
            .FillRuntimeData([new() { itemConfigId = "jade_frog" }], [], GameData.Items);
        for (var round = 0; round < 30 && !receivedEvents.Contains("level 4"); round++)
        {
            Assert.Equal(0, GameData.Wallet.Coins);
            TapRandomButtons();
        }

        TapRandomButtons();
        Assert.Equal(["bronze_box", "gold_box", "no_such_box"], receivedEvents.Where(static entry => entry.EndsWith("box", StringComparison.Ordinal)).Order());
        Assert.Equal(600, GameData.Wallet.Coins);
        Assert.Equal(7, GameData.Wallet.Gems);
        Assert.Equal(4, GameData.PlayerStatus.level);
        Assert.Single(receivedEvents, static entry => entry == "closed");
        Assert.Equal(6, receivedEvents.Count(static entry => entry == "jade_frog"));
        Assert.Equal([true, false, false, false, false, false], newItemFlags);
        Assert.False(CurrentRewardsView.rewardViewTransition.hasEntered);
    }

    [Fact]
    public void Mystery_box_can_be_opened_and_closed_with_the_back_key_alone()
    {
        ApplyResponse(400, 3, CreateBox("gold_box"));
        StepWorld(60);
        World.Input.AddEvent(new InputEvent(InputKind.KeyDown, default, Key: Key.Escape));
        World.Input.AddEvent(new InputEvent(InputKind.KeyUp, default, Key: Key.Escape));
        StepWorld(140);
        Assert.False(quitPopup.isPageEnabled);
        for (var press = 0; press < 4 && !receivedEvents.Contains("closed"); press++)
        {
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Escape));
            StepWorld(60);
        }

        Assert.Equal(400, GameData.Wallet.Coins);
    }

    [Fact]
    public void Double_tap_on_the_last_mystery_box_item_presses_no_button_below()
    {
        var presses = 0;
        var centre = World.Ui.ScreenSizeInPixels / 2;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => presses++));
        ApplyResponse(400, 3, CreateBox("gold_box"));
        for (StepWorld(60); !receivedEvents.Contains("closed"); Tap(centre))
        {
            if (World.Scenes.FindObject("continue") is { IsActiveInHierarchy: true })
                Tap("continue");
            StepWorld(60);
        }

        StepWorld(13);
        Tap(centre);
        Assert.Equal(0, presses);
    }

    [Fact]
    public void Animations_of_100_simultaneous_rewards_finish_within_seven_seconds()
    {
        var arrived = 0;
        EventManager.Instance.AddListener<TriggerUpdateTypeRewardUpdatable>(_ => arrived++);
        EventManager.Instance.DispatchEvent(new TriggerRewardEvent([.. Enumerable.Range(0, 100)
            .Select(static index => new ParticleRewardData(new RewardValueData { rewardSubType = CurrencyType.SC, value = index + 1 }))]));
        StepWorld(400);
        Assert.Equal(100, arrived);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(30, false)]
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
        for (var box = 1; box <= 2; box++)
        {
            ApplyResponse(100 * box, 3, CreateBox("gold_box"));
            for (var press = 0; press < 30 && receivedEvents.Count(static entry => entry == "closed") < box; press++)
            {
                foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                    World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Escape));
                StepWorld(60);
            }

            Assert.Equal(box, receivedEvents.Count(static entry => entry == "closed"));
            Assert.Equal(100 * box, GameData.Wallet.Coins);
        }
    }

    [Fact]
    public void Game_restart_with_an_open_mystery_box_does_not_block_later_ones()
    {
        ApplyResponse(100, 3, CreateBox("gold_box"));
        StepWorld(60);
        PersistentSystems.RecreateAllSystems(World);
        StepWorld(5);
        receivedEvents.Clear();
        ApplyResponse(200, 3, CreateBox("gold_box"));
        for (var press = 0; press < 30 && !receivedEvents.Contains("closed"); press++)
        {
            foreach (var kind in (InputKind[])[InputKind.KeyDown, InputKind.KeyUp])
                World.Input.AddEvent(new InputEvent(kind, default, Key: Key.Escape));
            StepWorld(60);
        }

        Assert.Contains("closed", receivedEvents);
        Assert.Equal(200, GameData.Wallet.Coins);
    }
}
