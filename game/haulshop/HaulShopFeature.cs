namespace Vantor;

/// <summary>
/// Adds the haul shop to the city. Texts in the game call it the truck dealer. In this garage, the player buys, selects and upgrades haul cars, which bring the
/// won items home from auctions.
/// </summary>
public sealed class HaulShopFeature : IFeature
{
    public static readonly Lighting ShopMorningLighting = new()
    {
        SunDirection = Vector3.Normalize(new(-0.34f, 0.62f, -0.72f)),
        SunColour = Colour.FromHex("FFD9A0"),
        SunStrength = 1.5f,
        SkyColour = Colour.FromHex("DCE3F2"),
        GroundColour = Colour.FromHex("D9B891"),
        SkyStrength = 0.92f,
        ZenithColour = Colour.FromHex("8EC3EC"),
        HorizonColour = Colour.FromHex("FBE3C2"),
        HazeStart = 30,
        HazeEnd = 160,
    };

    static readonly Colour skyColourWithoutLamps = Colour.FromHex("8FA3D6");

    /// <summary>Returns the lighting of the garage for a given brightness of its lamps.</summary>
    /// <param name="lampBrightness">0 if the lamps are off, up to 1 for full brightness.</param>
    public static Lighting GetShopLighting(float lampBrightness)
    {
        // without the lamps, half of the light from the sun remains, and 40 % of the light from the sky
        var sunShare = 0.5f + 0.5f * lampBrightness;
        var skyShare = 0.4f + 0.6f * lampBrightness;
        return ShopMorningLighting with
        {
            SunStrength = ShopMorningLighting.SunStrength * sunShare,
            SkyStrength = ShopMorningLighting.SkyStrength * skyShare,
            SkyColour = Colour.Lerp(skyColourWithoutLamps, ShopMorningLighting.SkyColour, lampBrightness),
        };
    }

    public void AddTo(World world)
    {
        RoomRegistry.RegisterRoom(world, BuildingType.HAULSHOP, ShopMorningLighting, HaulShopController.Build, HaulShopBuildingMenu.Build);
    }
}
