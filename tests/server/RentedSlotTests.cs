namespace Tests.Server;

public sealed class RentedSlotTests : OperationsTest
{
    [Fact]
    public void Expired_rented_slot_keeps_its_number_and_stays_until_it_is_empty()
    {
        OpenBuilding("pawnshop_path", level: 5);
        var building = GetBuilding("pawnshop_path");
        Player.AssignSettingsToCity(settings);
        var shopState = Player.Get<PawnshopsRecord>().GetOrAddState(building);
        int[] Numbers()
        {
            shopState.AddMissingOwnedSlots(building, BenefitType.SLOTS);
            return [.. shopState.GetCurrentSlots(Now).Select(static slot => slot.slotNumber)];
        }
        Assert.Equal([1, 2], Numbers());

        shopState.RentSlot(1, Now);
        Assert.Throws<ApiException>(() => shopState.RentSlot(1, Now));
        shopState.GetSlot(3).item = GiveItem("pocket_watch");
        shopState.boughtSlots = 1;
        Assert.Equal([1, 2, 3, 4], Numbers());

        Now = Now.AddDays(2);
        Assert.Equal([1, 2, 3, 4], Numbers());
        shopState.GetSlot(3).item = null;
        // the rented slot must still be usable, because the game may still show it
        shopState.AddMissingOwnedSlots(building, BenefitType.SLOTS);
        Assert.True(shopState.GetSlot(3).IsFree);
        Assert.Equal([1, 2, 4], Numbers());
        // buys another slot, which gets the number of the rented slot that has expired
        shopState.boughtSlots = 2;
        Assert.Equal([1, 2, 4, 3], Numbers());
    }
}
