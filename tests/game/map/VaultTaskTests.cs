using Vantor.BigTasks;

namespace Tests.Game.Map;

public sealed class VaultTaskTests() : MapGameTest(SamplePlayerProgress.Middle)
{
    const string TemplePinId = "BigFive_lost_temple";

    BigTasksPage TaskBoard => World.Scenes.Find<BigTasksPage>()!;

    void OpenTaskBoard()
    {
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
    }

    [Fact]
    public void Big_5_item_with_completed_tasks_stays_locked_until_the_required_level()
    {
        StartInCity();
        var group = Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!;
        Assert.Equal(12, Player.playerStatus.level);
        Assert.Equal(3, group.auctionOrder);
        group.auctionOrder = 4;
        OpenTaskBoard();

        // the page must open at the first item whose tasks aren't complete, which is the fourth
        Assert.StartsWith("4.", TaskBoard.itemNameText.Content, StringComparison.Ordinal);
        Press(TaskBoard.itemButtons[2].Object.Get<Button>()!);
        Assert.Equal("Level 13 opens it all the way", TaskBoard.itemStateText.Content);
        Assert.False(TaskBoard.auctionButton.Object.IsActiveInHierarchy);
        Assert.Equal("Level 20 needed", TaskBoard.requiredLevelTexts[1].Content);
        Assert.True(TaskBoard.level.Object.IsActiveInHierarchy);
        var name = TaskBoard.itemNameText.Content;
        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);

        HelperCore.GoToMapPin(TemplePinId, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.EndsWith("Reach level 13", panel.requiredLevelView.text.Content);
        Assert.False(panel.goToTaskTransition.hasEntered);
        Press(panel.tabGroup.tabs[4]);
        Assert.True(panel.lockedTabMessage.transition.hasEntered);
        Assert.Equal("First finish the tasks of the find before it", panel.lockedTabMessage.text.Content);
        GoBack();
        WaitForPage(MapPageNames.Map);
        GoBack();
        RunUntil(static () => IsCityIdle);

        // reports the level that unlocks the item; the popup must name it, and the notice board must show a badge for it
        var levelUp = GameData.Get<RuntimeLevelUpScriptable>().Data;
        var sheet = HubTasksPageDefinition.AllPages.Single(static sheet => sheet.Tab == HubTasksTab.BIG_TASKS);
        levelUp.SetLevelUp(new(13, 12, []));
        Assert.Equal(name, Assert.Single(levelUp.GetUnlockedFeatures()).name);
        Assert.False(sheet.HasNewGoals());
        levelUp.SetLevelUp(null);
        Player.playerStatus.level = 13;
        Assert.True(sheet.HasNewGoals());
        OpenTaskBoard();
        Assert.StartsWith("3.", TaskBoard.itemNameText.Content, StringComparison.Ordinal);
        Press(TaskBoard.auctionButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.False(sheet.HasNewGoals());
        Assert.True(panel.IsDestroyed || World.Scenes.Find<Big5PreAuctionView>()!.buttonContent.IsActiveInHierarchy);
    }

    [Fact]
    public void Collecting_a_Big_5_task_reward_can_be_retried_after_a_refusal()
    {
        StartInCityWith(static state =>
        {
            var task = state.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.bigTasks[0];
            task.progress = task.goal;
            task.collected = false;
        });
        OpenTaskBoard();
        var collectButton = TaskBoard.taskRows[0].Object.GetAllInBranch<ButtonUI>().Single();
        var coins = Player.playerWallet.Coins;
        RunWithRefusal("tasks/complete-big-task", () => Press(collectButton));
        Press(collectButton);
        RunUntil(() => Player.playerWallet.Coins > coins);
    }

    [Fact]
    public void Big_5_page_shows_the_next_tasks_after_an_interrupted_animation()
    {
        StartInCity();
        var state = ServerPlayer;
        foreach (var tasks in new[] { state.playerAuctionsBigTasks, Player.playerAuctionsBigTasks })
            foreach (var task in tasks.GetPinAuctionBigTasksData(TemplePinId)!.bigTasks)
            {
                task.progress = task.goal;
                task.collected = task.order > 1;
            }

        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        HelperCore.GoToMapPin(TemplePinId, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.True(panel.goToTaskTransition.hasEntered);
        OpenTaskBoard();
        Assert.StartsWith("3.", TaskBoard.itemNameText.Content, StringComparison.Ordinal);
        Press(TaskBoard.taskRows[0].Object.GetAllInBranch<ButtonUI>().Single());
        RunUntil(static () => Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.auctionOrder == 4);
        StepWorld(20);
        Send(new TriggerClosePopup());
        RunUntil(static () => !Pages.HasPopupOpen);
        Assert.EndsWith("Reach level 13", panel.requiredLevelView.text.Content);
        Assert.False(panel.goToTaskTransition.hasEntered);
        RunSeconds(1);
        OpenTaskBoard();
        Assert.StartsWith("4.", TaskBoard.itemNameText.Content, StringComparison.Ordinal);
        Assert.True(TaskBoard.taskRows[0].Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Auction_button_opens_the_auction_of_the_selected_Big_5_item()
    {
        StartInCity();
        Player.playerStatus.level = 16;
        Player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.auctionOrder = 5;
        OpenTaskBoard();
        Press(TaskBoard.itemButtons[3].Object.Get<Button>()!);
        Press(TaskBoard.auctionButton);
        WaitForPage(MapPageNames.AuctionInfo);
        Assert.Equal("lost_temple_4", GameData.Gameplay.selectedAuction.id);
    }

    [Fact]
    public void Level_up_on_the_Big_5_page_unlocks_the_next_collection()
    {
        StartInCity();
        var state = ServerPlayer;
        foreach (var player in new[] { state, Player })
        {
            var task = player.playerAuctionsBigTasks.GetPinAuctionBigTasksData(TemplePinId)!.bigTasks[0];
            task.progress = task.goal;
            task.collected = false;
        }

        state.playerStatus.level = 20;
        WaitForTask(SendAsStaff("save-full-game-state", GameJson.Serialize(state)));
        OpenTaskBoard();
        var next = TaskBoard.collectionTabGroup.tabs[1];
        Assert.Equal(Tab.TabState.LOCKED, next.tabState);
        Press(TaskBoard.taskRows[0].Object.GetAllInBranch<ButtonUI>().Single());
        RunUntil(() => next.tabState == Tab.TabState.DESELECTED);
    }
}

public sealed class VaultItemInLeagueTests() : MapGameTest(SamplePlayerProgress.Full)
{
    [Fact]
    public void Big_5_item_in_the_league_cannot_be_added_to_its_collection()
    {
        StartInCity();
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
        RunUntilPopupOpens(HubTasksController.PageName);
        RunSeconds(1);
        var board = World.Scenes.Find<BigTasksPage>()!;
        var pin = GameData.MapPinSettings.EnabledBig5Pins.Single(static pin => pin.id == "BigFive_lost_temple");
        var vaultItem = new Big5CollectionItem(pin, 5);
        Assert.Equal(("It's yours. Now show it off!", true), Look());
        var ownItem = Player.playerInventory.itemsData.Find(item => item.itemConfigId == vaultItem.CollectionSlot!.itemConfigId)!;
        Player.playerInventory.itemsData.Remove(ownItem);
        Assert.Equal(("Bring it home first", false), Look());
        (GameData.League.playerLeagueScore ??= new()).items.Add(new() { slotNumber = 1, item = ownItem });
        Assert.Equal(("Take it out of the league first", false), Look());
        Send(new TriggerClosePopup());
        RunUntil(static () => IsCityIdle);

        HelperCore.GoToMapPin(pin.id, skipsAnimation: true, enterPin: true);
        WaitForPage(MapPageNames.AuctionInfo);
        var panel = World.Scenes.Find<Big5PreAuctionView>()!;
        Assert.Equal("Take it out of the league first", panel.itemLocationText.Content);
        Assert.False(panel.addToCollectionTransition.hasEntered);
        panel.ChangeSelectedTabNumber(0);
        Assert.Equal("In your collection", panel.itemLocationText.Content);

        (string, bool) Look()
        {
            Press(board.itemButtons[4].Object.Get<Button>()!);
            return (board.itemStateText.Content, board.collectionButton.Object.IsActiveInHierarchy);
        }
    }
}
