using Vantor.BigTasks;

namespace Tests.Game.Map;

/// <summary>Tests the tasks that unlock the auctions of Big 5 items. The player has tasks for the third item of the lost temple, and is at level 12.</summary>
public sealed class VaultTaskTests() : MapGameTest(SamplePlayerProgress.Middle)
{
    const string TemplePinId = "BigFive_lost_temple";

    /// <summary>The level that the player needs for the auction of the third item.</summary>
    const int ThirdItemLevel = 13;

    /// <summary>The level that the player needs for the second collection of Big 5 items.</summary>
    const int SecondCollectionLevel = 20;

    BigTasksPage TaskBoard => World.Scenes.Find<BigTasksPage>()!;

    /// <summary>The button that collects the reward of the first task.</summary>
    ButtonUI FirstTaskButton => TaskBoard.taskRows[0].Object.GetAllInBranch<ButtonUI>().Single();

    static AuctionBigTasksData GetTempleTasks(PlayerData player) => player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!;

    static void CompleteTaskWithoutCollecting(BigTaskData task)
    {
        task.progress = task.goal;
        task.collected = false;
    }

    void SelectItem(int itemNumber) => Press(TaskBoard.itemButtons[itemNumber - 1].Object.Get<Button>()!);

    void AssertSelectedItem(int itemNumber) => Assert.StartsWith($"{itemNumber}.", TaskBoard.itemNameText.Content, StringComparison.Ordinal);

    void OpenTaskBoard()
    {
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
    }

    [Fact]
    public void Big_5_item_with_completed_tasks_stays_locked_until_the_required_level()
    {
        // the player has tasks for the third item, and needs one more level for it
        StartInCity();
        Assert.Equal(3, GetTempleTasks(Player).auctionOrder);
        Assert.Equal(ThirdItemLevel - 1, Player.playerStatus.level);

        // the player completes these tasks, so the notice board must open at the fourth item
        GetTempleTasks(Player).auctionOrder = 4;
        OpenTaskBoard();
        AssertSelectedItem(4);

        // the third item must still be locked until the player reaches the level
        SelectItem(3);
        var itemName = TaskBoard.itemNameText.Content;
        CheckNoticeBoardAsksForLevel();
        CheckMapPanelAsksForLevel();
        CheckLevelUpPopupNamesItem(itemName);
        CheckNewLevelOpensAuction();
    }

    /// <summary>Checks that the notice board names the level that the third item requires. Closes the notice board afterwards.</summary>
    void CheckNoticeBoardAsksForLevel()
    {
        Assert.Equal($"Level {ThirdItemLevel} opens it all the way", TaskBoard.itemStateText.Content);
        Assert.False(TaskBoard.auctionButton.Object.IsActiveInHierarchy);

        // it must also name the level that the second collection requires
        Assert.True(TaskBoard.requiredLevelCard.Object.IsActiveInHierarchy);
        Assert.Equal($"Level {SecondCollectionLevel} needed", TaskBoard.requiredLevelTexts[1].Content);

        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);
    }

    /// <summary>Opens the panel of the third item on the map. It must ask for the level, and not for tasks.</summary>
    void CheckMapPanelAsksForLevel()
    {
        GoDirectlyToPin(TemplePinId);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.EndsWith($"Reach level {ThirdItemLevel}", panel.requiredLevelView.text.Content);
        Assert.False(panel.goToTaskTransition.hasEntered);

        // a tap on the fifth item must explain why it is locked
        Press(panel.tabGroup.tabs[4]);
        Assert.True(panel.lockedTabMessage.transition.hasEntered);
        Assert.Equal("First finish the tasks of the find before it", panel.lockedTabMessage.text.Content);
        GoBackToMap();
        GoBackToCity();

        // this text must be gone when the panel opens again
        Assert.False(panel.lockedTabMessage.transition.hasEntered);
    }

    /// <summary>Checks that the popup about the new level names the item that this level unlocks.</summary>
    static void CheckLevelUpPopupNamesItem(string itemName)
    {
        var levelUp = GameData.Get<RuntimeLevelUpScriptable>().Data;
        levelUp.SetLevelUp(new(newLevel: ThirdItemLevel, oldLevel: ThirdItemLevel - 1, rewardsData: []));
        var unlockedFeature = Assert.Single(levelUp.GetUnlockedFeatures());
        Assert.Equal(itemName, unlockedFeature.name);
        levelUp.SetLevelUp(levelUp: null);
    }

    /// <summary>Raises the player's level. The notice board must then have a badge, until the player has seen that the auction is open.</summary>
    void CheckNewLevelOpensAuction()
    {
        var big5Page = HubTasksPageDefinition.AllPages.Single(static page => page.Tab == HubTasksTab.BIG_TASKS);
        Assert.False(big5Page.HasNewGoals());
        Player.playerStatus.level = ThirdItemLevel;
        Assert.True(big5Page.HasNewGoals());

        // the button on the notice board must lead to the open auction
        OpenTaskBoard();
        AssertSelectedItem(3);
        Press(TaskBoard.auctionButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.False(big5Page.HasNewGoals());
        Assert.True(World.Scenes.Find<Big5PreAuctionView>()!.buttonContent.IsActiveInHierarchy);
    }

    [Fact]
    public void Collecting_a_Big_5_task_reward_can_be_retried_after_a_refusal()
    {
        StartInCityWith(static player => CompleteTaskWithoutCollecting(GetTempleTasks(player).bigTasks[0]));
        OpenTaskBoard();
        var collectButton = FirstTaskButton;
        var coinsBefore = Player.playerWallet.Coins;

        // the server refuses the first attempt to collect the reward
        RunWithRefusal(refusedPath: "tasks/complete-big-task", () => Press(collectButton));

        // the server accepts the second attempt, which must pay the reward
        Press(collectButton);
        RunUntil(() => Player.playerWallet.Coins > coinsBefore);
    }

    [Fact]
    public void Big_5_page_shows_the_next_tasks_after_an_interrupted_animation()
    {
        StartInCity();

        // only the reward of the first task is missing, so the panel on the map must show the button that leads to the tasks
        CompleteTasksExceptFirstReward(Player);
        ChangePlayerOnServer(CompleteTasksExceptFirstReward);
        GoDirectlyToPin(TemplePinId);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.True(panel.goToTaskTransition.hasEntered);

        // the player collects the missing reward, and closes the notice board during the animation that follows
        OpenTaskBoard();
        AssertSelectedItem(3);
        Press(FirstTaskButton);
        RunUntil(static () => GetTempleTasks(Player).auctionOrder == 4);
        StepWorld(20);
        Send(new TriggerClosePopup());
        RunUntil(static () => !Pages.HasPopupOpen);

        // the panel must ask for the level instead of the tasks
        Assert.EndsWith($"Reach level {ThirdItemLevel}", panel.requiredLevelView.text.Content);
        Assert.False(panel.goToTaskTransition.hasEntered);
        RunSeconds(1);

        // the notice board must show the tasks for the next item
        OpenTaskBoard();
        AssertSelectedItem(4);
        Assert.True(TaskBoard.taskRows[0].Object.IsActiveInHierarchy);
    }

    /// <summary>Completes all tasks for the third item. Only the reward of the first one hasn't been collected yet.</summary>
    static void CompleteTasksExceptFirstReward(PlayerData player)
    {
        foreach (var task in GetTempleTasks(player).bigTasks)
        {
            task.progress = task.goal;
            task.collected = task.order > 1;
        }
    }

    [Fact]
    public void Auction_button_opens_the_auction_of_the_selected_Big_5_item()
    {
        StartInCity();

        // the player has reached the tasks for the fifth item, and the level that the fourth one requires; so the fourth auction is open
        GetTempleTasks(Player).auctionOrder = 5;
        Player.playerStatus.level = 16;

        // selects the fourth item, and presses the button that leads to its auction
        OpenTaskBoard();
        SelectItem(4);
        Press(TaskBoard.auctionButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("lost_temple_4", GameData.Gameplay.selectedAuction.id);
    }

    [Fact]
    public void Sign_of_a_Big_5_pin_is_visible_during_its_upgrade_animation()
    {
        StartInCity();
        GoDirectlyToPin(TemplePinId);
        GoBackToMap();
        GoBackToCity();

        // on the last visit, the player had no item of this collection
        var pin = Map.GetPinOnMap(TemplePinId)!;
        pin.gameplayPinSaveData.countValue = 0;
        HelperCore.GoToMap();
        RunUntil(() => Map.pinsNeedingDoFeedback.Contains(pin));
        RunSeconds(1);
        Assert.True(pin.pinReferences.pinScaleTransition.hasEntered);
        WaitForPage(MapPageNames.Map);
    }

    [Fact]
    public void Level_up_on_the_Big_5_page_unlocks_the_next_collection()
    {
        StartInCity();

        // the player has completed the first task, and reached a higher level, which the game doesn't know yet
        CompleteTaskWithoutCollecting(GetTempleTasks(Player).bigTasks[0]);
        ChangePlayerOnServer(static player =>
        {
            CompleteTaskWithoutCollecting(GetTempleTasks(player).bigTasks[0]);
            player.playerStatus.level = SecondCollectionLevel;
        });

        // the second collection requires this level, so it must still be locked
        OpenTaskBoard();
        var secondCollectionTab = TaskBoard.collectionTabGroup.tabs[1];
        Assert.Equal(Tab.TabState.LOCKED, secondCollectionTab.tabState);

        // collects the reward of the task; the response brings the new level, which must unlock the second collection
        Press(FirstTaskButton);
        RunUntil(() => secondCollectionTab.tabState == Tab.TabState.DESELECTED);
    }
}

/// <summary>Tests the Big 5 page for a player who has won all items.</summary>
public sealed class VaultItemInLeagueTests() : MapGameTest(SamplePlayerProgress.Full)
{
    /// <summary>Number of the last item in a Big 5 collection.</summary>
    const int LastItemNumber = 5;

    [Fact]
    public void Big_5_item_in_the_league_cannot_be_added_to_its_collection()
    {
        StartInCity();
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        AssertStateOfLastItem("It's yours. Now show it off!", canBePlaced: true);

        // the last item isn't in the storage
        var pin = GameData.MapPinSettings.EnabledBig5Pins.Single(static pin => pin.id == "BigFive_lost_temple");
        var lastItem = new Big5CollectionItem(pin, LastItemNumber);
        var lastItemId = lastItem.CollectionSlot!.itemConfigId;
        var ownItem = Player.playerInventory.itemsData.Find(item => item.itemConfigId == lastItemId)!;
        Player.playerInventory.itemsData.Remove(ownItem);
        AssertStateOfLastItem("Bring it home first", canBePlaced: false);

        // the player shows the item in the league
        var leagueScore = GameData.League.playerLeagueScore ??= new();
        leagueScore.items.Add(new() { slotNumber = 1, item = ownItem });
        AssertStateOfLastItem("Take it out of the league first", canBePlaced: false);
        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);

        // the panel on the map must show the same text, and no button that leads to the collection
        GoDirectlyToPin(pin.id);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.Equal("Take it out of the league first", panel.itemLocationText.Content);
        Assert.False(panel.addToCollectionTransition.hasEntered);

        // the first item is already in the collection
        panel.ChangeSelectedTabNumber(index: 0);
        Assert.Equal("In your collection", panel.itemLocationText.Content);
    }

    void AssertStateOfLastItem(string expectedText, bool canBePlaced)
    {
        var board = World.Scenes.Find<BigTasksPage>()!;
        Press(board.itemButtons[LastItemNumber - 1].Object.Get<Button>()!);
        Assert.Equal(expectedText, board.itemStateText.Content);
        Assert.Equal(canBePlaced, board.collectionButton.Object.IsActiveInHierarchy);
    }
}
