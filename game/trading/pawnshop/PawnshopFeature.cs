namespace Vantor;

/// <summary>The pawnshop: adds its room and its page, and has its data loaded in advance.</summary>
public sealed class PawnshopFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.PAWNSHOP, ShopRoom.Light, ShopRoom.Build, PawnshopBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimePawnshopScriptable>(), EndpointType.GetPawnshopInfo, $"{BuildingType.PAWNSHOP}"));
    }
}
