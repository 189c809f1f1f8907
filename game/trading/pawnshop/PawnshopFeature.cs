namespace Vantor;

/// <summary>The pawnshop: its room with the page over it, and its record, which is fetched ahead.</summary>
public sealed class PawnshopFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.PAWNSHOP, ShopRoom.Light, ShopRoom.Build, PawnshopBuildingMenu.Build);
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(Containers.Get<RuntimePawnshopScriptable>(), EndpointType.GetPawnshopInfo, $"{BuildingType.PAWNSHOP}"));
    }
}
