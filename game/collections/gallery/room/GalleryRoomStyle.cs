namespace Vantor;

/// <summary>The camera position and the light that are special to one gallery room.</summary>
/// <param name="LampColour">The colour of the lamps over the shelves.</param>
sealed record GalleryRoomStyle(Vector3 CameraPosition, Vector3 CameraTarget, Lighting RoomLighting, Colour LampColour)
{
    static readonly GalleryRoomStyle[] styles =
    [
        new(new(-1.1f, 3, 10.2f), new(0.1f, 1.75f, -1.6f), CreateRoomLighting("FFB877", 0.74f, "B9A6D8", 0.5f, "F2C9A0"), Colour.FromHex("FFD08A")),
        new(new(1.6f, 2.6f, 10.1f), new(-0.2f, 1.8f, -1.6f), CreateRoomLighting("A9C6FF", 0.62f, "8EA4D8", 0.52f, "3B4F7A"), Colour.FromHex("FFC36E")),
        new(new(-1.9f, 3.5f, 9.9f), new(0.2f, 1.9f, -1.7f), CreateRoomLighting("FFE7C2", 0.86f, "BFE0EE", 0.6f, "8CC3D8"), Colour.FromHex("FFE2B0")),
        new(new(0, 2.5f, 10.5f), new(0, 1.95f, -1.6f), CreateRoomLighting("C9B8FF", 0.5f, "7E86C8", 0.5f, "1E2A52"), Colour.FromHex("FFD9A0")),
        new(new(1.9f, 3.3f, 9.9f), new(-0.2f, 1.85f, -1.6f), CreateRoomLighting("F6F3B8", 0.86f, "BEE3C4", 0.62f, "9CCBA6"), Colour.FromHex("FFE9B8")),
        new(new(0, 3.8f, 10.1f), new(0, 1.7f, -1.6f), CreateRoomLighting("FFC9A0", 0.86f, "F0C6C0", 0.58f, "F6CDAE"), Colour.FromHex("FFDCA8")),
    ];

    /// <summary>Returns the style of a room. If there are more rooms than styles, the styles repeat.</summary>
    /// <param name="roomNumber">The number of the room, starting at 1.</param>
    public static GalleryRoomStyle GetRoomStyle(int roomNumber) => styles[Math.Max(0, roomNumber - 1) % styles.Length];

    /// <summary>The light while the room is edited. It is brighter and more neutral than the usual light.</summary>
    public Lighting LightingWhileEditing { get; } = RoomLighting with
    {
        SunColour = Colour.Lerp(RoomLighting.SunColour, Colour.White, 0.6f),
        SkyColour = Colour.Lerp(RoomLighting.SkyColour, Colour.White, 0.5f),
        SunStrength = 0.9f,
        SkyStrength = 0.98f,
    };

    static Lighting CreateRoomLighting(string sunColour, float sunStrength, string skyColour, float skyStrength, string backgroundColour) =>
        CollectionRoomFactory.CreateRoomLighting(sunColour, sunStrength, skyColour, skyStrength, backgroundColour) with
        {
            SunDirection = Vector3.Normalize(new(-0.32f, 1, 0.8f)),
        };
}
