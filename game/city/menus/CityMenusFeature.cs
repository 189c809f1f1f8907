using Engine;
using Vantor.App;
using Vantor.RuntimeData;
using Vantor.UI.Kit;

namespace Vantor;

/// <summary>The menus of a single building.</summary>
public sealed class CityMenusFeature : IFeature
{
    public void AddTo(World world)
    {
        CityScreens.Add(world, "building menu", CityRadialSubMenuView.Build);
        CityScreens.Add(world, "about a building", CitySubMenuView.Build);
        CityScreens.Add(world, "building information", CityBuildingInfoView.Build);
        CityScreens.Add(world, "placement", CityBuildingEditView.Build);
        CityScreens.Add(world, "road trash", CityBuildingRoadMaintenanceView.Build);
        CityScreens.Add(world, "repair", CityBuildingRepairView.Build);
        SamplePage.Register(world, CityPages.Info, static player => player.playerStatus.level = 9, static _ => ShowInfo("012_bandstand").Forget());
        SamplePage.Register(world, CityPages.Repair, BuildingType.PAWNSHOP, static building => building.cityBuildingStatus = BuildingStatus.BROKEN);
        SamplePage.Register(world, CityPages.RadialMenu, BuildingType.PAWNSHOP, Work);
        SamplePage.Register(world, CityPages.SubMenu, BuildingType.PAWNSHOP, Work);
    }

    /// <summary>A building that has just begun to earn.</summary>
    static void Work(BuildingSaveData building)
    {
        (building.cityBuildingStatus, building.collectDataStartTime) = (BuildingStatus.NORMAL, GameTimeController.GetServerCurrentTime());
    }

    static async Task ShowInfo(string building)
    {
        var button = Canvas.Create("sample button", -1000).Object.Add<BuildingButton>(static one => one.icon = one.Object.Child("icon").Add<Image>());
        button.Fill(building);
        await HelperCore.WaitAtLeastOneFrame();
        button.OnClick();
    }
}
