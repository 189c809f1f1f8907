using Tests.Game.City;

namespace Tests.Game.Workshops;

public sealed class CollegeJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Appraisal_result_determines_the_new_price_of_the_item()
    {
        var menu = StartInWorkshop<CollegeController>(BuildingType.COLLEGE);
        var machine = menu.Machines[0];
        for (var itemCount = 0; itemCount < 2; itemCount++)
        {
            // appraises an item, and calculates its new price from the result
            var item = PutFirstItemIntoMachine(menu.inventory, machine);
            var status = GetAppraisalResult().finalStatus;
            var newPrice = HelperCore.CalcPriceItem(item.itemConfig, item.state, status);
            FinishForGems(machine);

            // the page with the result must show the new price, and know the old one
            var resultPage = OpenAppraisalResult(menu);
            Assert.Equal(newPrice, resultPage.priceValue.currentValue);
            Assert.Equal(item.price, menu.revealMenu.itemPrice);

            CheckCollectingNeedsStorageSpace(resultPage);

            // the collected item must have the result and the new price
            Press(resultPage.collectButton.button);
            RunUntilMachineIsFree(machine);
            var collectedItem = StoredItems.Single(ownItem => ownItem.playerItemId == item.playerItemId);
            Assert.Equal(status, collectedItem.appraisalStatus);
            Assert.Equal(newPrice, collectedItem.price);
            RunSeconds(1);
        }

        LeaveWorkshop();
    }

    /// <summary>Tries to collect the appraised item while the storage is full, for example after a purchase in the store. This must open a popup.</summary>
    void CheckCollectingNeedsStorageSpace(CollegeRevealState resultPage)
    {
        var storage = Player.playerInventory;
        var originalLimit = storage.itemsLimitCount;
        storage.itemsLimitCount = storage.itemsData.Count;
        Press(resultPage.collectButton.button);
        RunUntilPopupOpens(InventoryFullPopup.PageName);

        // closes the popup
        storage.itemsLimitCount = originalLimit;
        RunSeconds(1);
        GoBack();
        RunSeconds(1);
    }

    [Fact]
    public void Tapping_through_the_appraisal_result_does_not_buy_another_appraisal()
    {
        var menu = StartInWorkshop<CollegeController>(BuildingType.COLLEGE);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        FinishForGems(machine);
        var gemsBefore = Player.playerWallet.Gems;

        // the game offers another appraisal only if the item is a replica
        GetAppraisalResult().finalStatus = AppraisalStatus.REPLICA;
        var resultPage = OpenMachineAndSkipAnimation(menu);

        // taps on the item's card, at the position where the button for another appraisal is about to appear
        var tapPosition = new Vector2(resultPage.itemCard.Rect.WorldBounds.Max.X - 50, resultPage.retryButton!.Rect.WorldBounds.Centre.Y);
        for (var taps = 0; taps < 4; taps++)
        {
            World.TapAt(tapPosition);
            RunSteps(22);
        }

        // the button must now be there, but the taps must not have pressed it
        RunSeconds(1);
        Assert.Equal(gemsBefore, Player.playerWallet.Gems);
        Assert.True(resultPage.retryButton.Rect.WorldBounds.Contains(tapPosition));
    }

    /// <summary>Opens the first machine, and skips the animation that shows the item. Returns the page with the result, which is still opening.</summary>
    CollegeRevealState OpenMachineAndSkipAnimation(CollegeController menu)
    {
        var result = GetAppraisalResult().finalStatus;
        OpenFinishedMachine(menu.Machines[0]);
        RunUntilShown(menu.revealMenu.itemRevealView.groupTransition);
        RunSteps(20);
        Press(menu.revealMenu.itemRevealView);
        var resultPage = menu.revealMenu.Object.GetAllInBranch<CollegeRevealState>()
            .Single(page => page.Object.IsActiveInHierarchy && page.status == result);
        RunSteps(22);
        return resultPage;
    }
}
