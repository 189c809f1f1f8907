namespace Tests.Game.Core.Ui;

/// <summary>Tests buttons with a price or an ad, progress bars, timers, scores and tabs.</summary>
public sealed class WidgetTests : UiTest
{
    /// <summary>The sounds, visits to the store and ads that were requested.</summary>
    readonly List<GameEvent> sentEvents = [];

    public WidgetTests()
    {
        EventManager.Instance.AddListener<TriggerAudio>(sentEvents.Add);
        EventManager.Instance.AddListener<TriggerBuyMoreStore>(sentEvents.Add);
        EventManager.Instance.AddListener<TriggerShowAd>(sentEvents.Add);
    }

    static CostData CreateCoinCost(int price) => new() { currencyType = EnumType.CURRENCY, currencySubType = CurrencyType.SC, price = price };

    [Fact]
    public void Cost_button_opens_the_store_if_the_player_cannot_pay()
    {
        const int price = 100;
        var purchases = 0;
        GameData.Wallet.Coins = price - 1;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(price), () => purchases++, name: "buy");

        // a button that doesn't lead to the store must do nothing
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        StepWorld();
        Tap("buy");
        Assert.Equal(0, purchases);
        Assert.Empty(sentEvents);

        // one that does must offer the missing coins there
        button.SetSourcePage(canGoToStore: true, sourcePage: "IN_SHOP");
        Tap("buy");
        Assert.Equal(0, purchases);
        var store = Assert.Single(sentEvents.OfType<TriggerBuyMoreStore>());
        Assert.Equal("IN_SHOP", store.sourcePage);
        Assert.Equal("SC", store.storeSession);
        Assert.Equal(price, store.costData!.price);
        Assert.False(store.goDirectlyToStore);

        // with enough coins, the player can buy
        GameData.Wallet.Coins = price;
        button.FillCheckCostButton(() => purchases++, "Buy", CreateCoinCost(price));
        Tap("buy");
        Assert.Equal(1, purchases);
    }

    [Fact]
    public void Price_on_a_cost_button_is_coloured_while_the_player_cannot_pay_it()
    {
        const int price = 100;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(price), static () => { });
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        button.updateStatus = true; // checks in each frame whether the player can pay
        foreach (var coins in (int[])[price - 1, price, price - 1])
        {
            GameData.Wallet.Coins = coins;
            StepWorld();
            var isPriceColoured = button.buttonUI.valueText!.Content.Contains("<color=");
            Assert.Equal(coins < price, isPriceColoured);
        }
    }

    [Fact]
    public void Disabled_cost_button_does_nothing_even_if_the_player_can_pay()
    {
        const int price = 100;
        var purchases = 0;
        GameData.Wallet.Coins = price;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(price), () => purchases++, name: "buy");
        button.updateStatus = true; // checks in each frame whether the player can pay
        Tap("buy");
        Assert.Equal(1, purchases);

        button.DisableButton(disable: true);
        Tap("buy");
        Assert.Equal(1, purchases);
    }

    [Fact]
    public void Hovered_cost_button_keeps_its_colour_and_allocates_no_memory()
    {
        const int price = 60, remainingCoins = 40;
        var colourForCoins = new Colour(1, 0.9f, 0.5f);
        var button = AddButtonWithColourForCoins(colourForCoins);

        // the player buys something, and then has too few coins to buy again
        GameData.Wallet.Coins = price + remainingCoins;
        button.FillCheckCostButton(() => GameData.Wallet.Coins -= price, "Buy", CreateCoinCost(price));
        Tap("buy");
        Assert.Equal(remainingCoins, GameData.Wallet.Coins);

        // the pointer stays on the button
        World.Input.AddEvent(new InputEvent(InputKind.PointerMove, GetCentreOf("buy") + Vector2.One));
        StepWorld(2);
        Assert.Equal(ControlState.Hovered, button.buttonUI.button.State);
        Assert.Equal(colourForCoins, button.buttonUI.buttonImage!.Tint);
        Assert.Equal(0, MeasureAllocatedBytes(() => RunFramesWithoutTime(50)));

        // another tap must buy nothing, but offer the coins for the price in the store
        Tap("buy");
        Assert.Equal(remainingCoins, GameData.Wallet.Coins);
        var storeVisit = Assert.Single(sentEvents.OfType<TriggerBuyMoreStore>());
        Assert.Equal(price, storeVisit.costData!.price);
    }

    /// <summary>Adds a button that has this colour if its price is in coins. It checks in each frame whether the player can pay.</summary>
    CostButtonUI AddButtonWithColourForCoins(Colour colour)
    {
        var button = Screen.AddCostButton("Buy", name: "buy");
        button.currencySpecial = CurrencyType.SC;
        button.currencySpecialColor = colour;
        button.updateStatus = true;
        button.SetSourcePage(canGoToStore: true, sourcePage: "IN_SHOP");
        return button;
    }

    [Fact]
    public void Double_tap_that_buys_a_slot_presses_no_button_behind_it()
    {
        GameData.Wallet.Gems = 100;
        var priceInGems = Currencies.CreateCost(CurrencyType.HC, 5);

        // a button as large as the screen, and a slot above it that the player can buy
        var pressesBehindSlot = 0;
        var purchases = 0;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => pressesBehindSlot++));
        var slot = WorkshopSlotFactory.PurchasableSlotTemplate.Take(Screen);
        slot.InitializeSlot(priceInGems, () => purchases++, canPurchase: true);

        // waits until the slot accepts taps, because it has just appeared
        StepWorld(90);
        var position = slot.buySlotButton.Rect.WorldBounds.Centre;

        // the first tap buys the slot, which then disappears; the second one must not reach the button behind it
        Tap(position);
        StepWorld(20);
        Tap(position);
        Assert.Equal(1, purchases);
        Assert.Equal(0, pressesBehindSlot);
    }

    [Fact]
    public void Cost_button_is_enabled_as_soon_as_the_player_can_pay()
    {
        const int price = 100;
        GameData.Wallet.Coins = 0;
        var button = Screen.AddCostButton("Buy", CreateCoinCost(price), static () => { }, name: "buy");

        // a button that could open the store instead would always be enabled
        button.SetSourcePage(canGoToStore: false, sourcePage: "");
        StepWorld();
        Assert.False(button.buttonUI.button.IsInteractable);

        // the game sends this event whenever the player's balance has changed
        GameData.Wallet.Coins = price;
        EventManager.Instance.DispatchEvent(new OnWalletUpdated());
        Assert.True(button.buttonUI.button.IsInteractable);
    }

    [Fact]
    public void Button_with_a_level_requirement_works_only_from_that_level()
    {
        // the player taps the button at level 4, and again at level 5
        List<int> levelsAtEntry = [];
        var button = Screen.AddCostButton("Enter", name: "enter");
        var requiredLevel = new RequirementData { requirementType = EnumType.STATUS, requirementSubType = RequirementsType.LEVEL, value = "5" };
        foreach (var level in (int[])[4, 5])
        {
            GameData.PlayerStatus.level = level;
            button.FillCheckRequirementButton(() => levelsAtEntry.Add(level), "Enter", requiredLevel);
            Tap("enter");
        }

        // only the second tap may have worked
        Assert.Equal([5], levelsAtEntry);
    }

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(5, 0, 0)]
    [InlineData(5, 10, 0.5f)]
    public void Progress_bar_with_a_total_of_zero_is_empty(int value, int total, float expectedFill)
    {
        var bar = Screen.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        bar.fillImage = Screen.AddEmptyPicture(10);
        bar.SetValues(value, total, force: true);
        Assert.Equal(expectedFill, bar.fillBar!.GetFillBarValue());
        Assert.Equal(expectedFill, bar.fillImage.FillFraction);
    }

    [Fact]
    public void Progress_bar_stops_at_full_if_the_value_exceeds_the_total()
    {
        var bar = Screen.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom);
        bar.SetTargetFillValue(55 / 50f);
        StepWorld(240);
        Assert.Equal(1, bar.GetFillBarValue());
        Assert.True(bar.FillIsComplete());
    }

    [Fact]
    public void Progress_bar_starts_empty_when_it_shows_another_thing()
    {
        var bar = Screen.AddProgressBarWithText(Theme.Green, Theme.GreenBottom);
        bar.ResetForNewSubject("completed task");
        bar.SetValues(10, 10, force: true);
        bar.ResetForNewSubject("completed task");
        Assert.Equal(1, bar.fillBar!.GetFillBarValue());
        bar.ResetForNewSubject("new task");
        Assert.Equal(0, bar.fillBar.GetFillBarValue());
    }

    [Fact]
    public void Free_cost_button_is_free_for_only_one_use()
    {
        // the player can't pay the price, so the button only works while it is free
        var useCount = 0;
        GameData.Wallet.Coins = 0;
        var button = Screen.AddCostButton("Open", CreateCoinCost(100), () => useCount++, name: "open");
        button.SetIsFreeButton();
        Tap("open");
        Tap("open");
        Assert.Equal(1, useCount);
        Assert.False(button.IsFree());
    }

    [Fact]
    public void Price_for_skipping_a_waiting_time_falls_as_time_passes()
    {
        // it costs 5 gems to skip 10 minutes, and 20 gems to skip an hour
        const int lowPrice = 5, highPrice = 20;
        GameData.EconomySettings.costsPerMinutes = [new() { minutes = 10, value = lowPrice }, new() { minutes = 60, value = highPrice }];

        // 35 minutes are in the middle between these times, so the price must be the average of both prices, rounded up
        var end = new DateTime(2026, 1, 1, 12, 0, 0);
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-35));
        var button = Screen.AddCostButton("Hurry");
        button.FillCheckTimeHcCostButton(() => { }, "Hurry", end);
        Assert.Equal((int)Math.Ceiling((lowPrice + highPrice) / 2.0), button.costsData![0].price);

        // in the last ten minutes, the price must not fall any further
        GameTimeController.SetServerCurrentTime(end.AddMinutes(-3));
        StepWorld();
        Assert.Equal(lowPrice, button.costsData[0].price);
    }

    [Fact]
    public void Gem_button_ignores_taps_just_after_it_appears()
    {
        var uses = 0;
        var button = AddAffordableButton();
        button.FillCheckCostButton(() => uses++, "Finish", Currencies.CreateCost(CurrencyType.HC, 5));

        // the button is hidden at first, and appears where the player is tapping
        button.Object.SetActive(false);
        StepWorld(70);
        Tap(GetCentre(button));
        button.Object.SetActive(true);
        AssertIgnoresTapsForOneSecond(button, () => uses);
    }

    [Theory]
    [InlineData(CurrencyType.HC, "Next")] // the button gets another label
    [InlineData(CurrencyType.SC, "Finish")] // the price was in coins before
    public void Gem_button_ignores_taps_just_after_its_label_or_currency_changes(CurrencyType oldCurrency, string newLabel)
    {
        // before the change, a tap must work
        var oldUses = 0;
        var newUses = 0;
        var button = AddAffordableButton();
        button.FillCheckCostButton(() => oldUses++, "Finish", Currencies.CreateCost(oldCurrency, 5));
        StepWorld(70);
        Tap(GetCentre(button));
        Assert.Equal(1, oldUses);

        button.FillCheckCostButton(() => newUses++, newLabel, Currencies.CreateCost(CurrencyType.HC, 5));
        AssertIgnoresTapsForOneSecond(button, () => newUses);
        Assert.Equal(1, oldUses);
    }

    /// <summary>Adds a button without a price, and gives the player enough coins and gems for the prices that it gets later.</summary>
    CostButtonUI AddAffordableButton()
    {
        GameData.Wallet.Coins = 1000;
        GameData.Wallet.Gems = 1000;
        var button = Screen.AddCostButton("Finish", name: "finish");
        button.buttonUI.Object.Rect!.SizeDelta = new(200, 60);
        return button;
    }

    static Vector2 GetCentre(Component element) => element.Rect.WorldBounds.Centre;

    /// <summary>Taps a button again and again that has just changed. No tap may work before a second has passed.</summary>
    /// <param name="countUses">Returns how often the button has worked since its change.</param>
    void AssertIgnoresTapsForOneSecond(CostButtonUI button, Func<int> countUses)
    {
        for (var taps = 0; taps < 12; taps++)
            Tap(GetCentre(button));
        Assert.Equal(0, countUses());

        // a second after the change, the button must have its normal size, and work
        StepWorld(30);
        Assert.Equal(Vector3.One, button.Object.LocalScale);
        Tap("finish");
        Assert.Equal(1, countUses());
    }

    [Fact]
    public void Disabled_button_has_dark_text_with_enough_contrast()
    {
        var button = Screen.AddButton(ButtonStyle.Primary, "Buy");
        button.IsInteractable = false;

        // the text must be darker than the button, while that of other buttons is white
        var textColour = ButtonFactory.GetLabel(button).Style.Colour;
        var background = button.Object.Get<BoxGraphic>()!.Style.GradientBottomColour!.Value;
        Assert.True(textColour.G < 0.6f * background.G);

        // the contrast that WCAG 2 demands for texts
        const float minContrast = 4.5f;
        var contrast = (GetLuminance(background) + 0.05f) / (GetLuminance(textColour) + 0.05f);
        Assert.True(contrast >= minContrast);

        static float GetLuminance(Colour colour) => 0.2126f * GetLight(colour.R) + 0.7152f * GetLight(colour.G) + 0.0722f * GetLight(colour.B);

        // converts a channel of a colour, as it is stored, to the amount of light on the screen
        static float GetLight(float channel) => MathF.Pow((channel + 0.055f) / 1.055f, 2.4f);
    }

    [Fact]
    public void Text_of_a_disabled_button_gets_its_first_colours_back()
    {
        var button = Screen.AddButton(ButtonStyle.Primary, "Buy");
        var label = ButtonFactory.GetLabel(button);
        var firstTextStyle = label.Style;

        // while the button is disabled, it has another style for a moment, which must not replace the first one
        button.IsInteractable = false;
        button.SetStyle(ButtonStyle.Gems);
        button.SetStyle(ButtonStyle.Primary);
        button.IsInteractable = true;
        Assert.Equal(firstTextStyle, label.Style);

        // a grey button that can be pressed has the same dark text as a disabled one, until it gets another style
        button.SetStyle(ButtonStyle.Disabled);
        Assert.Equal(Theme.DisabledTextColour, label.Style.Colour);
        button.SetStyle(ButtonStyle.Primary);
        Assert.Equal(firstTextStyle, label.Style);
    }

    [Fact]
    public void Waiting_time_cannot_be_skipped_in_its_last_seconds()
    {
        GameData.Wallet.Gems = 1000;
        var end = new DateTime(2026, 1, 1, 12, 0, 0);
        var paid = 0;

        // 8 seconds before the end, the player can still pay
        GameTimeController.SetServerCurrentTime(end.AddSeconds(-8));
        var button = Screen.AddCostButton("Hurry", name: "hurry");
        button.FillCheckTimeHcCostButton(() => paid++, "Hurry", end);
        Tap("hurry");

        // 2 seconds before the end, the button must be disabled, so only the first tap has worked
        GameTimeController.SetServerCurrentTime(end.AddSeconds(-2));
        StepWorld();
        Tap("hurry");
        Assert.Equal(1, paid);
        Assert.Equal(ControlState.Disabled, button.buttonUI.button.State);
    }

    [Fact]
    public void Ad_button_that_ends_a_waiting_time_is_shown_only_if_it_saves_a_minute()
    {
        var now = new DateTime(2026, 1, 1, 12, 0, 0);
        GameTimeController.SetServerCurrentTime(now);
        GameData.AdsState.hasRewardedAdAvailable = true;
        var adButton = Screen.AddAdButton("Watch", "Slot~Rent");
        adButton.FillAdButton(static _ => { });

        const int minute = 60;
        foreach (var (secondsLeft, isShown) in new[] { (minute + 3, true), (minute - 50, false), (minute + 32, true) })
        {
            LetAdEndWait(now.AddSeconds(secondsLeft));
            StepWorld(2);
            Assert.Equal(isShown, adButton.Object.IsActiveInHierarchy);
        }

        // the waiting time begins while the interface is hidden; the button must still disappear when less than a minute is left
        var end = now.AddSeconds(minute + 32);
        Screen.SetActive(false);
        LetAdEndWait(end);
        Screen.SetActive(true);
        GameTimeController.SetServerCurrentTime(end.AddSeconds(-45));
        StepWorld(3);
        Assert.False(adButton.Object.IsActiveInHierarchy);

        void LetAdEndWait(DateTime endOfWait)
        {
            // with this value, the ad doesn't only shorten the waiting time, but ends it
            const int wholeWait = 0;
            adButton.SetHurryTextFromMinutes(hurryReductionMinutes: wholeWait, endOfWait);
        }
    }

    [Fact]
    public void Ad_button_gives_its_reward_once_and_only_for_its_own_ad()
    {
        // a tap on the button starts the ad for this place
        const string ownLocation = "Slot~Rent";
        var rewardCount = 0;
        GameData.AdsState.hasRewardedAdAvailable = true;
        Screen.AddAdButton("Watch", ownLocation).FillAdButton(_ => rewardCount++);
        StepWorld();
        Tap("Watch");
        Assert.Equal(ownLocation, Assert.Single(sentEvents.OfType<TriggerShowAd>()).adLocation);

        // ads for another place or of another type must bring no reward
        ReportAdEnd("Other", AdType.VIDEO);
        ReportAdEnd(ownLocation, AdType.INTERSTITIAL);
        Assert.Equal(0, rewardCount);

        // the end of the button's own ad is reported twice
        ReportAdEnd(ownLocation, AdType.VIDEO);
        ReportAdEnd(ownLocation, AdType.VIDEO);
        Assert.Equal(1, rewardCount);

        static void ReportAdEnd(string location, AdType type) =>
            EventManager.Instance.DispatchEvent(new OnShowAdEnd(location, type, isWatchedUntilEnd: true));
    }

    [Fact]
    public void Completed_ad_rewards_only_the_ad_button_that_started_it()
    {
        // two buttons offer an ad for the same place
        const string adLocation = "Slot~Rent";
        var rewardedButtons = new List<string>();
        GameData.AdsState.hasRewardedAdAvailable = true;
        AddButtonAndStartAd("first");
        AddButtonAndStartAd("second");

        // the ad that ends now was started by the second button
        EventManager.Instance.DispatchEvent(new OnShowAdEnd(adLocation, AdType.VIDEO, isWatchedUntilEnd: true));
        Assert.Equal(["second"], rewardedButtons);

        void AddButtonAndStartAd(string name)
        {
            var button = Screen.AddAdButton(name, adLocation);
            button.FillAdButton(onFullAdWatchedCallback: _ => rewardedButtons.Add(name));

            // waits until the button accepts taps, because it may have appeared below the pointer
            StepWorld(70);
            Tap(name);

            // no ad is really shown, so the test reports its start
            EventManager.Instance.DispatchEvent(new OnShowAdStart(adLocation, AdType.VIDEO));
        }
    }

    [Fact]
    public void Ad_with_a_price_is_shown_only_if_allowed_and_affordable()
    {
        // with this button, the player pays coins and also watches an ad
        const int price = 50;
        GameData.AdsState.hasRewardedAdAvailable = true;
        var button = Screen.AddCostAndAdButton("look");
        button.costButtonUI.SetSourcePage(canGoToStore: false, sourcePage: "");

        // without enough coins, the button is disabled, and a tap must not even make a sound
        TapButton(coins: 0, isAdAllowed: true);
        Assert.Empty(GetShownAds());
        Assert.Equal(0, CountSounds());

        // each tap on the enabled button makes a sound, but only the second one may start the ad
        TapButton(coins: price, isAdAllowed: false);
        Assert.Empty(GetShownAds());
        TapButton(coins: price, isAdAllowed: true);
        Assert.Single(GetShownAds());
        Assert.Equal(2, CountSounds());
        Assert.EndsWith("Look", button.costButtonUI.buttonUI.textButton!.Content);

        void TapButton(int coins, bool isAdAllowed)
        {
            GameData.Wallet.Coins = coins;
            button.FillButton(preConditionCallback: () => isAdAllowed, onFullAdWatchedCallback: static _ => { },
                textButton: "Look", CreateCoinCost(price), adLocation: "Map~Look");
            StepWorld();
            Tap("look");
        }

        IEnumerable<TriggerShowAd> GetShownAds() => sentEvents.OfType<TriggerShowAd>();

        int CountSounds() => sentEvents.OfType<TriggerAudio>().Count();
    }

    [Fact]
    public void A_timer_ends_once_and_may_be_started_again_by_its_callback()
    {
        var endCount = 0;
        var now = new DateTime(2026, 1, 1);
        var timer = Screen.AddTimer();
        GameTimeController.SetServerCurrentTime(now);

        // the end has already passed when the timer starts, so it must end in the next step
        timer.SetTimer(now.AddSeconds(-5), callback: CountEndAndRestartTimerOnce);
        Assert.Equal("0s", timer.timerText!.Content);
        Assert.Equal(0, endCount);
        StepWorld();
        Assert.Equal(1, endCount);

        // the callback has started the timer again for a second
        Assert.Equal("01s", timer.timerText.Content);
        StepWorld(70);
        Assert.Equal(2, endCount);

        // the callback hasn't started it a second time
        Assert.True(timer.IsStopped());
        Assert.Equal("0s", timer.timerText.Content);

        void CountEndAndRestartTimerOnce()
        {
            endCount++;

            // the timer's text is rounded up, so it shows "01s" for this time
            if (endCount == 1)
                timer.SetTimer(GameTimeController.GetServerCurrentTime().AddSeconds(0.98), callback: CountEndAndRestartTimerOnce);
        }
    }

    [Fact]
    public void Timer_does_not_end_while_paused_and_is_cancelled_by_deactivation()
    {
        var ends = 0;
        var now = new DateTime(2026, 1, 1);
        var timer = Screen.AddTimer(hasRing: true);
        GameTimeController.SetServerCurrentTime(now);

        // 25 of 100 seconds are left, so three quarters of the ring are filled
        timer.SetTimer(now.AddSeconds(25), () => ends++, totalTime: TimeSpan.FromSeconds(100));
        Assert.Equal(0.75f, timer.fillBarImage!.FillFraction);

        // the end passes while the timer is paused
        timer.SetPauseTimer(true);
        GameTimeController.SetServerCurrentTime(now.AddSeconds(30));
        StepWorld(2);
        Assert.Equal(0, ends);
        Assert.Equal("25s", timer.timerText!.Content);

        // the timer ends as soon as it continues
        timer.SetPauseTimer(false);
        StepWorld();
        Assert.Equal(1, ends);
        Assert.True(timer.IsStopped());

        // deactivated for a moment, the timer stops without calling its callback
        timer.SetTimer(now.AddSeconds(31), () => ends++);
        timer.Object.SetActive(false);
        timer.Object.SetActive(true);
        StepWorld(90);
        Assert.Equal(1, ends);
        Assert.Equal("0s", timer.timerText.Content);
    }

    [Fact]
    public void Remaining_time_in_place_of_a_name_is_still_there_when_the_button_appears_again()
    {
        var now = new DateTime(2026, 1, 1);
        GameTimeController.SetServerCurrentTime(now);
        var button = Screen.AddScreenEdgeButton("star", new(TextTables.Map, "invited"), static () => { }).Object;
        var timer = button.AddTimerInPlaceOfName();
        timer.stopOnDisable = false;
        timer.SetTimer(now.AddSeconds(25));

        button.SetActive(false);
        button.SetActive(true);
        Assert.Equal("25s", timer.timerText!.Content);
    }

    [Fact]
    public void Flipping_digit_stays_visible_if_the_next_number_keeps_the_old_one()
    {
        var score = LeaguePageElementFactory.AddScoreDisplay(Screen, x: 0);
        score.ShowNumber(20, isAnimated: false);

        // the 2 begins to flip to a 3, but the next number has a 2 there again
        score.ShowNumber(30, isAnimated: true);
        score.ShowNumber(21, isAnimated: true);
        StepWorld(60);
        Assert.Equal("21", string.Concat(score.digitTexts.Select(static digit => digit.Content)).Trim());
        Assert.All(score.digitTexts, static digit => Assert.Equal(Vector3.One, digit.Object.Parent!.LocalScale));
    }

    [Fact]
    public void Locked_tab_reports_taps_instead_of_being_selected()
    {
        // three tabs, of which the last one is locked
        var events = new List<string>();
        var group = Screen.AddTabs(("a", "A"), ("b", "B"), ("c", "C"));
        group.Rect.SizeDelta = new(300, 50);
        group.onSelectTabChange.Add(tab => events.Add($"{tab.id} selected"));
        group.onLockedTabSelected.Add(tab => events.Add($"{tab.id} locked"));
        group.tabs[2].SetTabState(Tab.TabState.LOCKED, force: true);

        // tab a is selected at the start; the second tap on tab b must report nothing, because this tab is selected already
        StepWorld();
        Tap("b");
        Tap("b");
        Assert.Equal(["a selected", "b selected"], events);

        // after the tap on the locked tab, tab b must be reported again
        Tap("c");
        Tap("b");
        Assert.Equal(["a selected", "b selected", "c locked", "b selected"], events);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(1, 1)]
    [InlineData(4, 2)]
    public void Progress_bar_marks_show_whether_they_have_been_reached(int markCount, int reachedMarks)
    {
        var bar = Screen.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom);
        var barWithMarks = bar.Object.Add<TrailController>(controller =>
        {
            controller.fillBar = bar;
            controller.content = bar.Object;
            controller.trailCheckItemPrefab = new("mark", static parent => parent.AddChild("mark").Add<TrailCheckItem>());
        });
        StepWorld();

        // the marks are at equal distances, and the last one is at the end of the bar
        barWithMarks.CreateTrailItems(markCount, startAtTheTip: false);
        barWithMarks.SetTrailProgress(reachedMarks);
        StepWorld(120);

        // the bar must be filled up to the last reached mark
        var expectedFill = markCount == 0 ? 0 : reachedMarks / (float)markCount;
        Assert.Equal(expectedFill, bar.currentValue);

        var expectedStates = Enumerable.Range(1, markCount).Select(GetExpectedState);
        Assert.Equal(expectedStates, barWithMarks.GetTrailItems().Select(static mark => mark.currentState));

        TrailCheckItem.TrailCheckState GetExpectedState(int markNumber)
        {
            if (markNumber > reachedMarks)
                return TrailCheckItem.TrailCheckState.LOCKED;

            // the mark where the filled part of the bar ends is highlighted, and this is the state of a highlighted mark
            var isAtEndOfFilledPart = markNumber == reachedMarks;
            return isAtEndOfFilledPart ? TrailCheckItem.TrailCheckState.IN_PROGRESS : TrailCheckItem.TrailCheckState.COMPLETED;
        }
    }

    [Fact]
    public void Full_progress_bar_completes_a_single_mark_at_its_start()
    {
        var barWithMark = Screen.AddProgressBarWithMarks();
        barWithMark.CreateTrailItems(amountTrailItems: 1, startAtTheTip: true);
        var mark = barWithMark.GetTrailItems().Single();

        // waits until the bar is full
        barWithMark.SetTrailProgress(1);
        StepWorld(180);
        Assert.Equal(1, barWithMark.fillBar.currentValue);
        Assert.Equal(TrailCheckItem.TrailCheckState.COMPLETED, mark.currentState);

        var startOfBar = barWithMark.fillBar.Rect.WorldBounds.Min.X;
        Assert.Equal(startOfBar, mark.Rect.WorldBounds.Centre.X, 0.01f);
    }

    [Fact]
    public void Marks_and_icons_on_progress_bars_keep_their_relative_positions_after_resizing()
    {
        var column = Screen.AddColumn();
        column.Rect!.SizeDelta = new(240, 100);

        // a bar with five marks from its start to its end
        var barWithMarks = column.AddProgressBarWithMarks();
        barWithMarks.CreateTrailItems(amountTrailItems: 5, startAtTheTip: true);

        // a half full bar, with an icon at the end of the filled part, and therefore in the middle
        var barWithIcon = column.AddBarWithMovingIcon("flag", Theme.Blue, Theme.BlueBottom);
        barWithIcon.SetTargetFillValue(0.5f, force: true);
        var icon = barWithIcon.Get<EdgeBar>()!.edgeRect!;

        foreach (var width in new[] { 240, 640 })
        {
            column.Rect.SizeDelta = new(width, 100);
            StepWorld(3);
            Assert.Equal([0, 0.25f, 0.5f, 0.75f, 1], barWithMarks.GetTrailItems().Select(GetRelativePosition));

            var middleOfBar = barWithIcon.Rect.WorldBounds.Centre.X;
            Assert.Equal(middleOfBar, icon.WorldBounds.Centre.X, 0.01f);
        }

        // returns 0 for a mark at the start of the bar, and 1 for a mark at its end
        float GetRelativePosition(TrailCheckItem mark)
        {
            var bar = barWithMarks.fillBar.Rect.WorldBounds;
            return MathF.Round((mark.Rect.WorldBounds.Centre.X - bar.Min.X) / bar.Width, 3);
        }
    }

    [Fact]
    public void Progress_bar_colour_matches_its_value_even_without_animation()
    {
        var reportCount = 0;
        var bar = Screen.AddRedToGreenProgressBar();
        bar.OnUpdateFillBar.Add(_ => reportCount++);

        // a full bar must be green; it doesn't report a value that it is forced to show
        bar.SetTargetFillValue(1, force: true);
        StepWorld();
        Assert.True(bar.FillIsComplete());
        Assert.Equal(Theme.GainColour.ToHex(), GetColour());
        Assert.Equal(0, reportCount);

        // a half full bar must be orange, and report its value once, because it jumps to this value
        bar.effectType = FillBar.EffectType.Normal;
        bar.SetTargetFillValue(0.5f);
        StepWorld(5);
        Assert.Equal(0.5f, bar.GetFillBarValue());
        Assert.Equal(Theme.Orange.ToHex(), GetColour());
        Assert.Equal(1, reportCount);

        string GetColour() => bar.graphicsColor[0].Tint.ToHex();
    }

    [Fact]
    public void Slots_are_sold_in_order_and_rented_only_for_a_completed_ad()
    {
        GameData.AdsState.hasRewardedAdAvailable = true;
        GameData.Wallet.Gems = 100;
        var purchases = 0;
        var rentals = 0;
        var price = Currencies.CreateCost(CurrencyType.HC, 20);
        var slot = WorkshopSlotFactory.PurchasableSlotTemplate.Take(Screen);

        // the player must buy the previous slot first
        slot.InitializeSlot(price, () => purchases++, canPurchase: false);
        Assert.True(slot.adviceBuyPreviousFirst!.IsActiveSelf);
        ClickBuyButton();
        Assert.Equal(0, purchases);
        Assert.True(slot.slotTransition.hasEntered);

        // after that, the player can buy this slot, which then disappears from the offers
        slot.InitializeSlot(price, () => purchases++, canPurchase: true);
        Assert.False(slot.adviceBuyPreviousFirst!.IsActiveSelf);
        ClickBuyButton();
        Assert.Equal(1, purchases);
        Assert.False(slot.slotTransition.hasEntered);

        // another slot can be rented for an ad, but not if the player closes the ad too early
        var rentableSlot = Screen.AddRentableSlot("Slot~Rent");
        rentableSlot.InitializeSlot(_ => rentals++);
        rentableSlot.ShowSlot(true);
        EndAd(isWatchedUntilEnd: false);
        Assert.Equal(0, rentals);
        Assert.True(rentableSlot.IsAvailableToRent());

        // a completed ad rents the slot, which disappears from the offers, too
        EndAd(isWatchedUntilEnd: true);
        Assert.Equal(1, rentals);
        Assert.False(rentableSlot.HasEntered());

        void ClickBuyButton()
        {
            StepWorld(70);
            slot.buySlotButton.buttonUI.button.Click();
        }

        void EndAd(bool isWatchedUntilEnd) => rentableSlot.OnFullAdWatchedCallback(new OnShowAdEnd("Slot~Rent", AdType.VIDEO, isWatchedUntilEnd));
    }

    [Theory]
    [InlineData("veil")]
    [InlineData("no")]
    public void Double_tap_that_closes_a_dialog_presses_no_button_behind_it(string tapped)
    {
        // a button as large as the screen, behind a dialog
        var pressesBehindDialog = 0;
        AddBox(Screen, "below", World.Ui.ScreenSizeInPixels).Add<Button>(button => button.Clicked.Add(() => pressesBehindDialog++));
        var owner = Screen.AddChild("owner").FillParent();
        var dialog = owner.AddDialogWithUntranslatedTitle(title: "", AddNoButton, close: CloseDialog);
        dialog.Show();
        StepWorld(60);

        // the dialog closes after a tap on its button "no", or on the veil, which is the dark area around it
        var pointOnVeil = new Vector2(40, 360);
        var position = tapped == "veil" ? pointOnVeil : GetCentreOf(tapped);
        Tap(position);
        StepWorld(13);
        Tap(position);
        Assert.False(dialog.hasEntered);
        Assert.Equal(0, pressesBehindDialog);

        // a later tap must reach the button
        StepWorld(60);
        Tap(position);
        Assert.Equal(1, pressesBehindDialog);

        void AddNoButton(SceneObject panel) => panel.AddButton(ButtonStyle.Secondary, "", CloseDialog, name: "no");

        void CloseDialog() => owner.Get<GroupTransition>()!.Hide();
    }

    [Fact]
    public void Buttons_of_a_dialog_work_equally_early_if_it_replaces_another_one()
    {
        var (first, firstButton) = AddDialogWithButton();
        var (second, secondButton) = AddDialogWithButton();
        first.Show();
        var firstSteps = CountStepsUntilTappable(firstButton);

        StepWorld(60);
        first.Hide();
        second.Show();
        Assert.Equal(firstSteps, CountStepsUntilTappable(secondButton), 1f);

        (GroupTransition dialog, Button button) AddDialogWithButton()
        {
            Button button = null!;
            var owner = Screen.AddChild("owner").FillParent();
            var dialog = owner.AddDialogWithUntranslatedTitle("", panel => button = panel.AddButton(ButtonStyle.Secondary, "", static () => { }));
            return (dialog, button);
        }

        float CountStepsUntilTappable(Button button)
        {
            var steps = 0;
            for (; !button.IsInteractableInHierarchy; steps++)
                StepWorld();
            return steps;
        }
    }
}
