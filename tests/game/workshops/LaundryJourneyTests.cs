namespace Tests.Game.Workshops;

public sealed class LaundryJourneyTests : WorkshopJourneyTest
{
    [Fact]
    public void A_dirty_find_comes_out_clean_and_is_worth_its_whole_price()
    {
        var menu = Enter<CleaningController>(BuildingType.CLEANING);
        var (machine, coins) = (menu.Machines[0], Player.playerWallet.sc);
        var item = PutFirst(menu.inventory, machine);
        Assert.Equal(menu.GetPriceToCleaningItem(item), coins - Player.playerWallet.sc);
        Hurry(machine);

        Press(machine.readyButton.button);
        var view = menu.cleaningCollectItemView;
        RunUntil(() => view.page.isPageEnabled);
        Rest(150);
        Assert.Equal(item.Kind.price, view.cleanItemPriceTextItem.currentValue);
        Press(view.collectItemButton.button);
        RunUntil(() => machine.machine.State == MachineState.Free);
        Assert.Equal((ItemState.NORMAL, item.Kind.price), Items.Where(one => one.playerItemId == item.playerItemId).Select(static one => (one.state, one.price)).Single());
        Rest(60);
        Leave();
    }
}
