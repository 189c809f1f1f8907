using Tests.Game.City;
using Vantor.League;

namespace Tests.Game.League;

/// <summary>Tests several weeks in the league, in which players compete by showing items. Touches are simulated, and the server is real.</summary>
public sealed class LeagueJourneyTests() : CityGameTest
{
    /// <summary>The items that the player owns at the start. Each is worth a little more than the previous one.</summary>
    static readonly string[] itemConfigIds = ["tin_robot", "acoustic_guitar", "pocket_watch", "teddy_bear", "rubber_duck", "claw_hammer", "reading_lamp"];

    /// <summary>The best items for the league. The guitar is one of them, because items of its collection count twice this week.</summary>
    static readonly string[] bestItemIds = ["my acoustic_guitar", "my claw_hammer", "my reading_lamp", "my rubber_duck", "my teddy_bear"];

    /// <summary>The items that stay in the storage when the player takes part with the best ones.</summary>
    static readonly string[] unselectedItemIds = ["my pocket_watch", "my tin_robot"];

    static IEnumerable<string> LeagueItemIds => GameData.League.playerLeagueScore!.GetItems().Select(static item => item.playerItemId).Order();

    static IEnumerable<string> StoredItemIds => Player.playerInventory.itemsData.Select(static item => item.playerItemId).Order();

    ItemsMenuView ItemsPage => World.Scenes.Find<ItemsMenuView>()!;

    /// <summary>Starts the game on a Monday at noon, when players can join the league. The player owns all items of <see cref="itemConfigIds"/>.</summary>
    void StartWithItems()
    {
        AdvanceClockTo("Mon 12:00");
        StartInCityWith(static state =>
        {
            state.playerInfo.username = "Ada";
            state.playerStatus.level = 12;

            // marks the net worth levels as reached, so that no popups about them open
            state.playerStatus.highestLevelNetworth = 50;

            // each item is worth a little more than the previous one
            var networth = 100_000;
            state.playerInventory.itemsData.Clear();
            foreach (var itemConfigId in itemConfigIds)
            {
                state.playerInventory.itemsData.Add(new()
                {
                    playerItemId = $"my {itemConfigId}",
                    itemConfigId = itemConfigId,
                    networth = networth,
                    price = 10,
                    appraisalStatus = AppraisalStatus.AUTHENTIC,
                });
                networth += 1000;
            }
        });
    }

    /// <summary>Opens the league by a tap on its sign in the city.</summary>
    void EnterLeague()
    {
        RunSeconds(1);
        Press("league plate");
        RunUntil(static () => World.Current.Scenes.Find<LeagueMenuController>() is { currentMenu: not LeagueMenu.NONE });
        RunSeconds(1.5f);
    }

    void LeaveLeague()
    {
        LeagueMenuController.CurrentPage!.CloseLeague();
        RunUntil(static () => IsCityIdle);
    }

    void PressButton(string name)
    {
        Press(World.Scenes.FindObject(name)!.Get<Button>()!);
        RunSeconds(0.5f);
    }

    void WaitForMenu(LeagueMenu menu)
    {
        RunUntil(() => LeagueMenuController.CurrentPage?.currentMenu == menu && !Pages.HasPopupOpen);
        RunSeconds(1.5f);
    }

    /// <summary>Joins the league in the shown division. This opens the page on which the player selects items.</summary>
    void Register()
    {
        PressButton("register");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
    }

    /// <summary>Opens the page on which the player can change the selected items.</summary>
    void OpenSelection()
    {
        PressButton("edit_finds");
        WaitForMenu(LeagueMenu.ITEMS_MENU);
    }

    /// <summary>Takes part in the league with the selected items. This opens the ranking.</summary>
    void ConfirmSelection()
    {
        PressButton("show_finds");
        WaitForMenu(LeagueMenu.RANKING_MENU);
    }

    /// <summary>Closes the result of a league week, and collects the reward if there is one.</summary>
    void CloseResult()
    {
        PressButton("collect prizes");
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Puts the game into the background until this time.</summary>
    void StayInBackgroundUntil(DateTime time) => SpendTimeInBackground(time - GameTimeController.GetServerCurrentTime());

    [Fact]
    public void Winner_of_a_league_week_gets_gems_and_moves_up_a_division()
    {
        StartWithItems();
        EnterLeague();
        Assert.Equal(LeagueMenu.DIVISIONS_MENU, LeagueMenuController.CurrentPage!.currentMenu);
        CheckDivisionStaysOpenAfterLanguageChange();

        // the button for joining must show no price, because the first division is free
        var buttonTexts = World.Scenes.FindObject("register")!.GetAllInBranch<Text>().Select(static text => text.Content);
        Assert.Equal(["Join now"], buttonTexts.Where(static text => text!.Length > 0));
        Register();
        CheckReminderOnLeavingWithoutItems();

        // with the best items, the player must be first among 30 players
        EnterLeague();
        OpenSelection();
        PressButton("choose_best");
        ConfirmSelection();
        Assert.Equal(bestItemIds, LeagueItemIds);
        Assert.Equal(unselectedItemIds, ServerPlayer.playerInventory.itemsData.Select(static item => item.playerItemId).Order());
        Assert.Equal(1, GameData.League.playerLeagueScore!.position);
        Assert.Equal(30, GameData.League.playerLeague!.scores.Count);

        CheckRankingShowsNewNameAndBadge();
        CheckUnconfirmedChangesAreUndone();
        CheckSignInCity();
        CheckResultOpensAtEndOfWeek();

        // the first place must bring gems and the right to play in the second division
        const int FirstPlaceGems = 40;
        var gemsBefore = Player.playerWallet.Gems;
        CloseResult();
        Assert.Equal(gemsBefore + FirstPlaceGems, Player.playerWallet.Gems);
        Assert.Equal(2, GameData.League.playerLeague!.GetNextDivision()!.order);
        AssertSameCurrenciesOnServer();

        // the player must have got the items back, marked as used in the league
        Assert.Equal(bestItemIds.Length, Player.playerInventory.itemsData.Count(static item => item.leagueUsed));

        CheckNextDivisionCanBeJoinedAtTheLastMoment();
    }

    /// <summary>Turns the page to the second division, and changes the language there. The page must still show the second division.</summary>
    void CheckDivisionStaysOpenAfterLanguageChange()
    {
        Press(World.Scenes.Find<DivisionMenuView>()!.rightDivisionButton.Get<Button>()!);

        // the game has two languages, so the second change restores the first one
        for (var change = 0; change < 2; change++)
        {
            ChangeLanguage();

            // the button to the previous division exists only if the first division isn't shown
            Assert.True(World.Scenes.Find<DivisionMenuView>()!.leftDivisionButton.IsActiveInHierarchy);
        }

        // returns to the first division
        Press(World.Scenes.Find<DivisionMenuView>()!.leftDivisionButton.Get<Button>()!);
    }

    /// <summary>Leaves the league without having selected any items. The first attempt must open a reminder.</summary>
    void CheckReminderOnLeavingWithoutItems()
    {
        GoBack();
        Assert.Equal(LeaguePageNames.ConfirmExitWithoutItems, Pages.GetCurrentPopup());
        GoBackToCity();
    }

    /// <summary>Checks that the open ranking reacts to a new player name, and to a new item that would improve the player's score.</summary>
    void CheckRankingShowsNewNameAndBadge()
    {
        // changes the name of the player, who is at the first place; the first row must show the new name
        WaitForTask(Player.playerInfo.UpdatePlayerInfo(new() { username = "Eve" }));
        var firstRow = World.Scenes.FindAll<PlayerLeagueRankingItemView>().Find(static row => row.playerLeagueRankingData?.position == 1)!;
        Assert.Equal("Eve", firstRow.playerLeagueUI.playerInfoUI!.userNameText.Content);

        // adds an item that is better than the selected ones; the button for changing the selection must now have a badge
        var badge = World.Scenes.FindObject("edit_finds")!.Find("badge")!;
        Assert.False(badge.IsActiveSelf);
        var betterItem = GameData.League.playerLeagueScore!.GetItems()[0].Copy();
        betterItem.playerItemId = "better";
        betterItem.networth = 500_000;
        Player.playerInventory.AddItem(betterItem);
        Send(new OnPlayerDataChanged());
        Assert.True(badge.IsActiveSelf);
        Player.playerInventory.RemoveItem(betterItem);
    }

    /// <summary>Removes an item from the selection, and leaves the league without confirming this. The item must be selected again afterwards.</summary>
    void CheckUnconfirmedChangesAreUndone()
    {
        OpenSelectionWithEqualLampInStorage();
        RemoveItemFromFirstSlot();

        // the best items must be the same ones as before, and not the other lamp
        Press("choose_best");
        Assert.False(ItemsPage.HasUnsavedChanges());

        // removes the item once more, while it is still moving back to its slot
        RemoveItemFromFirstSlot();
        RunSeconds(1);

        // the removed item must stay in the storage when the server sends the stored items; the other lamp is not among them
        Player.playerInventory.UpdateValues(ServerPlayer.playerInventory);
        Send(new OnPlayerDataChanged());
        const int RemovedItems = 1;
        Assert.Equal(unselectedItemIds.Length + RemovedItems, Player.playerInventory.itemsData.Count);

        // leaves without confirming; the removed item must have returned from the storage to the league
        LeaveLeague();
        Assert.Equal(unselectedItemIds, StoredItemIds);
    }

    void RemoveItemFromFirstSlot() => ItemsPage.GetSlotDropItem(1)!.buttonRemoveItem!.Clicked.Invoke();

    /// <summary>
    /// Opens the selection of items. Before that, adds a lamp to the storage, but only in the game. It is worth as much as the lamp that is already selected.
    /// </summary>
    void OpenSelectionWithEqualLampInStorage()
    {
        var secondLamp = GameData.League.playerLeagueScore!.GetItems().Find(static item => item.playerItemId == "my reading_lamp")!.Copy();
        secondLamp.playerItemId = "another lamp";
        Player.playerInventory.AddItem(secondLamp);
        OpenSelection();
    }

    /// <summary>Checks the texts on the league's sign in the city, for a player who takes part with the best items.</summary>
    void CheckSignInCity()
    {
        // no badge may ask the player to select better items
        Assert.DoesNotContain(World.Scenes.FindObject("league plate")!.GetAllInBranch<Text>(), static text => text.Content == "!");

        // during maintenance, the sign shows another text
        GameData.League.league.maintenance = true;
        CheckSignInEachLanguage();
        GameData.League.league.maintenance = false;
    }

    /// <summary>Checks that the league's sign shows the first division, and has enough space for its texts.</summary>
    void CheckSignInEachLanguage()
    {
        // English comes last, so that the game is in English again afterwards
        foreach (var language in StringTables.Languages.Reverse())
        {
            StringTables.Language = language;
            Send(new OnUpdateLeague());
            StepWorld(2);
            var sign = World.Scenes.FindObject("league plate")!;
            Assert.DoesNotContain(sign.GetAllInBranch<Text>(), IsShortened);
            Assert.Equal(1, sign.GetInBranch<UIDivisionLeague>()!.currentDivision!.order);
        }

        // a text that is too long is cut off, and ends with this character
        static bool IsShortened(Text text) => string.Concat(text.Layout.Runs.Select(static run => run.Letters)).EndsWith('…');
    }

    /// <summary>Returns to the game 80 seconds before the league week ends. When it has ended, the result must open by itself.</summary>
    void CheckResultOpensAtEndOfWeek()
    {
        var endDate = GameData.League.league.endDate;
        StayInBackgroundUntil(endDate.AddSeconds(-80));
        RunUntil(static () => World.Current.Scenes.Find<LeagueMenuController>() is { currentMenu: LeagueMenu.REWARDS_MENU });
        Assert.InRange(GameTimeController.GetServerCurrentTime(), endDate, endDate.AddSeconds(20));
        RunSeconds(5);

        // the page must count down to the beginning of the next league week
        var countdown = World.Scenes.Find<RewardsMenuView>()!.Object.GetInBranch<TimerUI>()!;
        Assert.Equal(GameData.League.league.startDate, countdown.GetEndDateTime());
    }

    /// <summary>
    /// Opens the league just before registration ends, and registers just after that. The game must still accept this, and take the price of the division.
    /// </summary>
    void CheckNextDivisionCanBeJoinedAtTheLastMoment()
    {
        const int RegistrationDays = 6, SecondDivisionPrice = 500;

        // returns to the game two minutes before registration ends, and opens the league
        var registrationEnd = GameData.League.league.startDate.AddDays(RegistrationDays);
        StayInBackgroundUntil(registrationEnd.AddMinutes(-2));
        CloseNewCollectionPopups();
        EnterLeague();
        Assert.Equal(registrationEnd, LeagueMenuController.CurrentPage!.header.countdown.GetEndDateTime());

        // lets the last two minutes pass
        SpendTimeInSettings(TimeSpan.FromMinutes(2));

        // registers for the second division; the income must arrive before that, so that only the price changes the coins
        ReceiveIncomeOfPastDay();
        var coinsBefore = Player.playerWallet.Coins;
        Register();
        Assert.Equal(coinsBefore - SecondDivisionPrice, Player.playerWallet.Coins);

        // the items of the previous week must not be selected again
        Assert.DoesNotContain(GameData.League.GetBestItemsToLeague(Player.playerInventory.itemsData), static item => item.leagueUsed);
    }

    /// <summary>Sends a request, because the server adds the income to its next response, whatever the request is about.</summary>
    void ReceiveIncomeOfPastDay()
    {
        WaitForTask(new GetAPIWebRequest("store/payments").Request<PaymentPricesResponse>());
        RunSeconds(0.5f);
    }

    [Fact]
    public void League_registration_completes_after_a_game_restart()
    {
        StartWithItems();
        EnterLeague();

        // if the game restarts before the registration is complete, the registration must complete by itself
        PressButton("register");
        Assert.Equal(RegisterLeagueStatus.REGISTERING, GameData.League.playerLeague!.status);
        ReopenGame();
        RunUntilCityIsIdle();
        RunUntil(static () => GameData.League.playerLeague!.status == RegisterLeagueStatus.REGISTERED);
        AssertSameCurrenciesOnServer();

        OpenPresentationWithSign();

        // the selection of items must open even if the game was closed during the presentation
        ReopenGame();
        RunUntilCityIsIdle();
        OpenPresentationWithSign();
        CheckTapSkipsPresentation();
        LeaveLeague();

        // there must be no reward at the end of the week, because the player hasn't selected any items
        StayInBackgroundUntil(GameData.League.league.endDate.AddSeconds(-150));
        CloseNewCollectionPopups();
        EnterLeague();
        RunUntil(static () => LeagueMenuController.CurrentPage is { currentMenu: LeagueMenu.REWARDS_MENU });
        RunSeconds(5);
        Assert.Empty(GameData.League.playerLeague!.rewards);
        Assert.Equal("Continue", World.Scenes.FindObject("collect prizes")!.GetInBranch<Text>()!.Content);

        // when the result is closed, the league must not open again before Monday
        CloseResult();
        RunSteps(200);
        Assert.Equal(CityPages.Main, Pages.currentPage);
    }

    /// <summary>Taps the league's sign in the city. It must open the popup that presents the player's league group.</summary>
    void OpenPresentationWithSign()
    {
        RunSeconds(1);
        Press("league plate");
        RunUntilPopupOpens(LeaguePageNames.Presentation);
        RunSeconds(0.5f);
    }

    /// <summary>Taps during the presentation. The selection of items must open, and not the page of the button that is below the popup.</summary>
    void CheckTapSkipsPresentation()
    {
        var profileButton = World.Scenes.FindAll<Button>().Find(static button => button.Object is { Name: "profile", IsActiveInHierarchy: true })!;
        Press(profileButton);
        RunSeconds(0.5f);
        Assert.False(Pages.HasPopupOpen);
        Assert.Equal(LeagueMenu.ITEMS_MENU, LeagueMenuController.CurrentPage!.currentMenu);
    }

    /// <summary>Registers for the league and selects the best items, without confirming the selection.</summary>
    void RegisterAndChooseBestItems()
    {
        StartWithItems();
        EnterLeague();
        Register();
        PressButton("choose_best");
    }

    [Fact]
    public void Changing_the_language_keeps_the_items_selected_for_the_league()
    {
        RegisterAndChooseBestItems();

        // while items are selected, they aren't in the storage; this must not change with the language
        // the game has two languages, so the second change restores the first one
        for (var change = 0; change < 2; change++)
        {
            ChangeLanguage();
            WaitForMenu(LeagueMenu.ITEMS_MENU);
            Assert.Equal(unselectedItemIds, StoredItemIds);
        }

        // confirms the selection, with which the player must now take part in the league
        ConfirmSelection();
        Assert.Equal(bestItemIds, LeagueItemIds);
    }

    [Fact]
    public void Item_dropped_on_an_occupied_league_slot_replaces_the_old_item()
    {
        RegisterAndChooseBestItems();

        // drags the robot from the storage to the first slot, which contains one of the best items
        var slot = ItemsPage.GetSlotDropItem(1)!;
        var replacedItemId = slot.GetItemCell()!.runtimeItemData!.playerItemId;
        var robotCell = World.Scenes.FindAll<ItemCell>().Find(static cell => cell.runtimeItemData?.playerItemId == "my tin_robot")!;
        Drag(robotCell, slot.Rect.WorldBounds.Centre - robotCell.Rect.WorldBounds.Centre);
        RunSeconds(0.5f);
        Assert.Equal("my tin_robot", slot.GetItemCell()!.runtimeItemData!.playerItemId);

        // confirms the selection, with which the player must now take part in the league
        ConfirmSelection();
        Assert.Equal(bestItemIds.Length, LeagueItemIds.Count());
        Assert.Contains("my tin_robot", LeagueItemIds);

        // in the storage, the replaced item must have taken the place of the robot
        var expectedStoredIds = unselectedItemIds.Except(["my tin_robot"]).Append(replacedItemId);
        Assert.Equal(expectedStoredIds.Order(), StoredItemIds);
    }

    [Fact]
    public void League_items_leave_the_inventory_even_if_the_response_is_lost()
    {
        RegisterAndChooseBestItems();

        // the server stores the items, but the game gives up, because it receives no response to any attempt
        FailNextRequests(count: 8);
        PressButton("show_finds");
        RunUntilPopupOpens(LeaguePageNames.ErrorPopup);
        RunSeconds(1);

        // when the player has closed the error, only the items outside the league may be left in the storage
        PressButton("ok");
        RunUntil(static () => IsCityIdle);
        Assert.Equal(unselectedItemIds, StoredItemIds);
    }
}
