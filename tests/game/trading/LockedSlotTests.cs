using Tests.Game.City;

namespace Tests.Game.Trading;

public sealed class LockedSlotTests() : CityGameTest(SamplePlayerProgress.Middle)
{
    [Theory]
    [InlineData(BuildingType.FLEAMARKET, "Needs Flea Market level 4")]
    [InlineData(BuildingType.GLOBALMARKET, "Needs Market Hall level 3")]
    public void Tapping_a_locked_slot_opens_the_upgrade_popup_of_its_building(BuildingType building, string expectedText)
    {
        StartInCity();
        EnterBuilding(building);
        RunUntil(() => HelperCity.IsPlayerInside(building));
        RunSeconds(2.5f);

        // the text on the locked slot names the building level that unlocks it
        var slotText = World.Scenes.FindAll<Text>().Find(text => text.Content == expectedText)!;
        Press(slotText);
        RunUntilPopupOpens(CityPages.UpgradePopup);
    }
}
