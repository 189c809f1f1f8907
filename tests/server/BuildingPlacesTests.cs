namespace Tests.Server;

public sealed class BuildingPlacesTests : OperationsTest
{
    [Fact]
    public void A_rented_place_keeps_its_number_and_stays_until_it_is_free()
    {
        Open("pawnshop_path", level: 5);
        var building = Building("pawnshop_path");
        Player.LinkCity(settings);
        var place = Player.Get<PlayerPawnshops>().Of(building);
        int[] Numbers()
        {
            place.OpenBought(building, BenefitType.SLOTS);
            return [.. place.Show(Now).Select(static slot => slot.slotNumber)];
        }
        Assert.Equal([1, 2], Numbers());

        place.Rent(1, Now);
        Assert.Throws<Refusal>(() => place.Rent(1, Now));
        place.Find(3).item = Find("pocket_watch");
        place.boughtSlots = 1;
        Assert.Equal([1, 2, 3, 4], Numbers());

        Now = Now.AddDays(2);
        Assert.Equal([1, 2, 3, 4], Numbers());
        place.Find(3).item = null;
        // a rented slot can be used as long as the player still sees it
        place.OpenBought(building, BenefitType.SLOTS);
        Assert.True(place.Find(3).IsFree);
        Assert.Equal([1, 2, 4], Numbers());
        // after that, another slot can be rented or bought instead
        place.boughtSlots = 2;
        Assert.Equal([1, 2, 4, 3], Numbers());
    }
}
