namespace Vantor;

/// <summary>Buildings in which finds get better: each a room with machines.</summary>
public sealed class WorkshopsFeature : IFeature
{
    static readonly Lighting laundryLight = new()
    {
        SunDirection = Vector3.Normalize(new(-0.55f, 1, 0.75f)),
        SunColour = Colour.FromHex("FFF3DC"),
        SunStrength = 0.98f,
        SkyColour = Colour.FromHex("D3E8F5"),
        GroundColour = Colour.FromHex("DCEFEA"),
        SkyStrength = 0.84f,
        Zenith = Colour.FromHex("FDF3DF"),
        Horizon = Colour.FromHex("FDF3DF"),
    };

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.CLEANING, laundryLight,
            static home => WorkshopRoom.Build<WashingMachine>(home, "laundry_bay", ["laundry_towels", "laundry_shelf"], CharacterType.KAITLYN, AudioList.WORKSHOP_WASHING), CleaningController.Build);
        Preload(world, Containers.Get<RuntimeCleaningScriptable>(), EndpointType.GetCleaningInfo, BuildingType.CLEANING);
    }

    static void Preload(World world, ILoad workshop, EndpointType endpoint, BuildingType type) =>
        world.Slot<PreloadScriptablesController.Plan>().Endpoints.Add(new(workshop, endpoint, $"{type}"));
}
