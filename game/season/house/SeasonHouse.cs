namespace Vantor.UI;

/// <summary>The measures that the parts of a season's house share.</summary>
static class SeasonHouse
{
    public const float Width = 660, FloorHeight = Width * 2.4f / 10.8f, RoofHeight = Width * 3.4f / 10.8f, RoomMiddle = Width * 2.75f / 10.8f;

    public static readonly Vector2 FloorSize = new(Width, FloorHeight), RoomSize = new(256, 122);
}
