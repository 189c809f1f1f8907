using System.Runtime.CompilerServices;

namespace Vantor.Helper;

/// <summary>How buildings and statues are called and pictured.</summary>
public static partial class HelperCity
{
    /// <summary>Bronze, silver and gold, as the light that they throw back.</summary>
    static readonly Colour[] statueColours = [Colour.FromLinear(new(1, 0.510054f, 0.2130001f)), Colour.FromLinear(new(0.6752461f, 0.6752461f, 0.858f)), Colour.FromLinear(new(1, 0.682592f, 0))];

    static readonly PictureStyle colourless = PictureStyle.Fit with { Grey = 1 };

    static BuildingData? FirstLevelOf(string pathId) => Containers.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(pathId)?.Data.GetFirstLevel()?.Data;

    public static string GetLocalizedNameByPath(string pathId) => FirstLevelOf(pathId)?.GetBuildingLocalizedName() ?? "";

    public static string GetAddressableIdByPath(string pathId) => FirstLevelOf(pathId)?.addressableId ?? "";

    public static string SetNameBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_name");

    public static string SetDescriptionBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_description");

    /// <summary>What is said while it is being built.</summary>
    public static string SetDescriptionConstructionBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_construction");

    /// <summary>The level after a building's name.</summary>
    public static string BuildingFormatedLevel(int level) => $"<color=#FB8001>{StringTables.Get(Texts.Base, "level_abbreviation")}{level} </color>";

    public static string GetIconBuildingPath(string id) => $"{id}_icon";

    /// <param name="isBase">The pedestal alone.</param>
    public static string GetStatueIconId(string statueId, bool isBase) => GetIconBuildingPath(statueId) + (isBase ? "_base" : "");

    /// <summary>The picture shows bronze; other metals take its place.</summary>
    public static void SetStatueIconColor(Image image, StatuesLevel statuesLevel)
    {
        image.Style = colourless;
        image.Tint = statueColours[(int)statuesLevel];
    }

    // --- pictures; whoever loads one gives it back

    static readonly ConditionalWeakTable<Image, AddressableAsset<Picture>> lastWanted = [];

    public static async Task<AddressableAsset<Picture>> LoadBuildingIcon(string addressableId, Image image)
    {
        var icon = new AddressableAsset<Picture>(GetIconBuildingPath(addressableId));
        await Show(icon, image);
        return icon;
    }

    /// <summary>The picture that was asked for last stays, whichever comes last.</summary>
    static async Task Show(AddressableAsset<Picture> icon, Image image)
    {
        lastWanted.AddOrUpdate(image, icon);
        var picture = await icon.Load();
        if (lastWanted.TryGetValue(image, out var wanted) && wanted == icon)
            image.Picture = picture;
    }

    /// <summary>Shows another picture in the place of the previous one.</summary>
    public static Task<AddressableAsset<Picture>> LoadIcon(string addressableId, Image image, AddressableAsset<Picture>? previous)
    {
        ReleaseIcon(previous);
        return LoadBuildingIcon(addressableId, image);
    }

    /// <returns>None, to store in the place of what was given back.</returns>
    public static AddressableAsset<Picture>? ReleaseIcon(AddressableAsset<Picture>? icon)
    {
        icon?.Dispose();
        return null;
    }

    public static async Task<AddressableAsset<Picture>> LoadStatueIcon(string statueId, Image image, StatuesLevel statuesLevel, CollectionType collectionType, bool isBase)
    {
        var icon = new AddressableAsset<Picture>(GetStatueIconId(statueId, isBase));
        await Show(icon, image);
        if (collectionType != CollectionType.BIG_5 && statuesLevel >= 0)
            SetStatueIconColor(image, statuesLevel);
        else
        {
            image.Style = PictureStyle.Fit;
            image.Tint = Colour.White;
        }
        return icon;
    }
}
