namespace Vantor;

/// <summary>The garage where haul cars are bought, chosen and enlarged.</summary>
public sealed class HaulShopFeature : IFeature
{
    public static readonly Lighting Morning = new()
    {
        SunDirection = Vector3.Normalize(new(-0.34f, 0.62f, -0.72f)),
        SunColour = Colour.FromHex("FFD9A0"),
        SunStrength = 1.5f,
        SkyColour = Colour.FromHex("DCE3F2"),
        GroundColour = Colour.FromHex("D9B891"),
        SkyStrength = 0.92f,
        Zenith = Colour.FromHex("8EC3EC"),
        Horizon = Colour.FromHex("FBE3C2"),
        HazeFrom = 30,
        HazeTo = 160,
    };

    public void AddTo(World world)
    {
        Rooms.Add(world, BuildingType.HAULSHOP, Morning, HaulShopController.Build, HaulShopBuildingMenu.Build);
        HaulShopSamples.Register(world);
    }
}
