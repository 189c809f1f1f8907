namespace Tests.Server;

public sealed class RentedSlotTests : OperationsTest
{
    [Fact]
    public void Expired_rented_slot_keeps_its_number_and_stays_until_it_is_empty()
    {
        // from the start, the pawnshop has the slots 1 and 2
        OpenBuilding("pawnshop_path", level: 5);
        var building = GetBuilding("pawnshop_path");
        LinkCityToSettings();

        var pawnshop = Player.Get<PawnshopsRecord>().GetOrAddState(building);
        AssertSlots(1, 2);

        // the player rents a slot, puts an item into it, and then buys another slot; only one can be rented
        pawnshop.RentSlot(maxRentedSlots: 1, Now);
        Assert.Throws<ApiException>(() => pawnshop.RentSlot(maxRentedSlots: 1, Now));
        pawnshop.GetSlot(3).item = GiveItem("pocket_watch");
        pawnshop.boughtSlots = 1;
        AssertSlots(1, 2, 3, 4);

        // the rent has ended, but the slot stays as long as the item is in it
        Now = Now.AddDays(2);
        AssertSlots(1, 2, 3, 4);

        // the empty slot must exist until the game receives the slots again, because the game may still show it
        pawnshop.GetSlot(3).item = null;
        pawnshop.AddMissingOwnedSlots(building, BenefitType.SLOTS);
        Assert.True(pawnshop.GetSlot(3).IsFree);
        AssertSlots(1, 2, 4);

        // the next bought slot gets the number of the rented one
        pawnshop.boughtSlots = 2;
        AssertSlots(1, 2, 4, 3);

        // checks the numbers of the slots that the game receives
        void AssertSlots(params int[] expectedNumbers)
        {
            pawnshop.AddMissingOwnedSlots(building, BenefitType.SLOTS);
            Assert.Equal(expectedNumbers, pawnshop.RemoveExpiredSlotsAndGetOthers(Now).Select(static slot => slot.slotNumber));
        }
    }
}
