namespace Tests.Server;

public sealed class BuildingPlacesTests : OperationsTest
{
    [Fact]
    public void A_rented_place_keeps_its_number_and_stays_until_it_is_free()
    {
        OpenBuilding("pawnshop_path", level: 5);
        var building = Building("pawnshop_path");
        Player.GetLinkedCity(settings);
        var place = Player.Get<PawnshopsRecord>().GetOrAdd(building);
        int[] Numbers()
        {
            place.AddOwnedSlots(building, BenefitType.SLOTS);
            return [.. place.GetCurrentSlots(Now).Select(static slot => slot.slotNumber)];
        }
        Assert.Equal([1, 2], Numbers());

        place.RentSlot(1, Now);
        Assert.Throws<ApiException>(() => place.RentSlot(1, Now));
        place.FindSlot(3).item = GiveItem("pocket_watch");
        place.boughtSlots = 1;
        Assert.Equal([1, 2, 3, 4], Numbers());

        Now = Now.AddDays(2);
        Assert.Equal([1, 2, 3, 4], Numbers());
        place.FindSlot(3).item = null;
        // the rented slot must still be usable, because the game may still show it
        place.AddOwnedSlots(building, BenefitType.SLOTS);
        Assert.True(place.FindSlot(3).IsFree);
        Assert.Equal([1, 2, 4], Numbers());
        // buys another slot, which gets the number of the rented slot that has expired
        place.boughtSlots = 2;
        Assert.Equal([1, 2, 4, 3], Numbers());
    }
}
