namespace Vantor;

/// <summary>The pawnshop: adds its room and its page, and has its data loaded in advance.</summary>
public sealed class PawnshopFeature : IFeature
{
    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.PAWNSHOP, PawnshopRoom.Light, PawnshopRoom.Build, PawnshopBuildingMenu.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().Endpoints
            .Add(new(DataContainers.Get<RuntimePawnshopScriptable>(), EndpointType.GetPawnshopInfo, $"{BuildingType.PAWNSHOP}"));
    }
}
