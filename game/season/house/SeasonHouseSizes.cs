namespace Vantor.UI;

/// <summary>Sizes that the parts of a season's house share.</summary>
static class SeasonHouseSizes
{
    public const float Width = 660, FloorHeight = Width * 2.4f / 10.8f, RoofHeight = Width * 3.4f / 10.8f, RoomOffset = Width * 2.75f / 10.8f;

    /// <summary>How far the top floor reaches under the roof, in units.</summary>
    public const float RoofOverlap = 26;

    public static readonly Vector2 FloorSize = new(Width, FloorHeight), RoomSize = new(256, 122);
}
