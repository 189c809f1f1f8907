namespace Vantor.UI;

/// <summary>Sizes of the parts of the house that shows the season pass, in UI units.</summary>
static class SeasonPassHouseSizes
{
    public const float HouseWidth = 660, FloorHeight = HouseWidth * 2.4f / 10.8f, RoofHeight = HouseWidth * 3.4f / 10.8f;

    /// <summary>Horizontal distance from the middle of a floor to the middle of its left or right room.</summary>
    public const float RoomDistanceFromCentre = HouseWidth * 2.75f / 10.8f;

    /// <summary>Height of the part of the top floor that is hidden behind the roof.</summary>
    public const float HeightHiddenByRoof = 26;

    public static readonly Vector2 FloorSize = new(HouseWidth, FloorHeight), RoomSize = new(256, 122);
}
