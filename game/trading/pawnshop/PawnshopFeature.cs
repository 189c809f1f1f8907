namespace Vantor;

/// <summary>Registers the pawnshop: its room, its page, and the request that loads its data in advance.</summary>
public sealed class PawnshopFeature : IFeature
{
    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.PAWNSHOP, PawnshopRoom.RoomLighting, PawnshopRoom.Build, PawnshopBuildingMenu.Build);
        world.GetSingleton<PreloadScriptablesController.PreloadPlan>().DataToPreload
            .Add(new(GameData.Get<RuntimePawnshopScriptable>(), EndpointType.GetPawnshopInfo, $"{BuildingType.PAWNSHOP}"));
    }
}
