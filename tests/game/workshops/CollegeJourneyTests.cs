using Tests.Game.City;

namespace Tests.Game.Workshops;

public sealed class CollegeJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void Appraisal_result_determines_the_new_price_of_the_item()
    {
        var menu = StartInWorkshop<CollegeController>(BuildingType.COLLEGE);
        for (var times = 0; times < 2; times++)
        {
            var machine = menu.Machines[0];
            var item = PutFirstItemIntoMachine(menu.inventory, machine);
            var status = DataContainers.Get<RuntimeCollegeScriptable>().Data.GetSlot(1)!.appraisalResult!.finalStatus;
            FinishForGems(machine);

            Press(machine.readyButton.button);
            var state = menu.revealMenu.Object.GetAllInBranch<CollegeRevealState>(withInactive: true).Single(state => state.status == status);
            RunUntil(() => state.stamp.IsActiveInHierarchy);
            RunSteps(90);
            var worth = HelperCore.CalcPriceItem(item.itemConfig, item.state, status);
            Assert.Equal((worth, item.price), (state.priceValue.currentValue, menu.revealMenu.itemPrice));
            // fills the storage after the appraisal, as purchases in the store do
            var (storage, storageLimit) = (Player.playerInventory, Player.playerInventory.itemsLimitCount);
            storage.itemsLimitCount = storage.itemsData.Count;
            Press(state.collectButton.button);
            RunUntil(static () => Pages.GetCurrentPopup() == InventoryFullPopup.PageName);
            storage.itemsLimitCount = storageLimit;
            RunSteps(60);
            GoBack();
            RunSteps(60);
            Press(state.collectButton.button);
            RunUntil(() => machine.machine.State == WorkshopMachineState.Free);
            Assert.Equal((status, worth),
                StoredItems.Where(ownItem => ownItem.playerItemId == item.playerItemId)
                    .Select(static ownItem => (ownItem.appraisalStatus, ownItem.price)).Single());
            RunSteps(60);
        }
        LeaveWorkshop();
    }

    [Fact]
    public void Tapping_through_the_appraisal_result_does_not_buy_another_appraisal()
    {
        var menu = StartInWorkshop<CollegeController>(BuildingType.COLLEGE);
        var machine = menu.Machines[0];
        PutFirstItemIntoMachine(menu.inventory, machine);
        FinishForGems(machine);
        var gems = Player.playerWallet.hc;
        DataContainers.Get<RuntimeCollegeScriptable>().Data.GetSlot(1)!.appraisalResult!.finalStatus = AppraisalStatus.REPLICA;
        Press(machine.readyButton.button);
        RunUntil(() => menu.revealMenu.itemRevealView.groupTransition.hasEntered);
        RunSteps(20);
        Press(menu.revealMenu.itemRevealView);
        var state = menu.revealMenu.Object.GetAllInBranch<CollegeRevealState>()
            .Single(static state => state.Object.IsActiveInHierarchy && state.status == AppraisalStatus.REPLICA);
        RunSteps(22);
        // taps on the item's card, at the position where the button for another appraisal is about to appear
        var position = new Vector2(state.itemCard.Rect.WorldBounds.Max.X - 50, state.retryButton!.Rect.WorldBounds.Centre.Y);
        for (var taps = 0; taps < 4; taps++)
        {
            World.Tap(new(position, 0));
            RunSteps(22);
        }
        RunSteps(60);
        Assert.Equal((gems, true), (Player.playerWallet.hc, state.retryButton.Rect.WorldBounds.Contains(position)));
    }
}
