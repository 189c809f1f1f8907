namespace Vantor;

/// <summary>The pages that the city's things open.</summary>
public static class CityPages
{
    public const string
        Main = "IN_MAIN_MENU",

        /// <summary>Nothing lies over the city while something happens in it.</summary>
        Transition = "IN_TRANSITION",
        BuildMenu = "IN_BUILDING_SELECT",
        BuyLot = "IN_BUY_LOT",
        BuildTimer = "IN_BUILDING_BUILD",
        Repair = "IN_BUILDING_REPAIR",
        ParkingSpot = "IN_PARKING_SPOT";
}
