using System.Runtime.CompilerServices;

namespace Vantor.Helper;

/// <summary>Returns the names, descriptions and icons of buildings and statues.</summary>
public static partial class HelperCity
{
    /// <summary>The colours of statues made of bronze, silver and gold.</summary>
    static readonly Colour[] statueColours =
    [
        Colour.FromLinear(new(1, 0.510054f, 0.2130001f)),
        Colour.FromLinear(new(0.6752461f, 0.6752461f, 0.858f)),
        Colour.FromLinear(new(1, 0.682592f, 0)),
    ];

    static readonly PictureStyle greyStyle = PictureStyle.Fit with { Greyness = 1 };

    /// <param name="pathId">The id that all levels of the building share, such as "pawnshop_path".</param>
    static BuildingData? FindFirstLevel(string pathId) =>
        GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById(pathId)?.Data.GetFirstLevel()?.Data;

    public static string GetLocalizedNameByPath(string pathId) => FindFirstLevel(pathId)?.GetBuildingLocalizedName() ?? "";

    public static string GetAddressableIdByPath(string pathId) => FindFirstLevel(pathId)?.addressableId ?? "";

    /// <summary>Returns the name of a building in the player's language. Despite its name, this method changes nothing.</summary>
    public static string SetNameBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_name");

    /// <summary>Returns the description of a building in the player's language. Despite its name, this method changes nothing.</summary>
    public static string SetDescriptionBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_description");

    /// <summary>Returns the text that describes the building until it has been built or repaired.</summary>
    public static string SetDescriptionConstructionBuilding(string table, string key) => StringTables.Get(table, $"{key}_building_construction");

    /// <summary>Returns the coloured text for a building's level, which is shown after the building's name.</summary>
    public static string BuildingFormatedLevel(int level) => $"<color=#FB8001>{StringTables.Get(TextTables.Common, "level_abbreviation")}{level} </color>";

    public static string GetIconBuildingPath(string id) => $"{id}_icon";

    /// <param name="isBase">Whether to return the icon that only shows the statue's pedestal.</param>
    public static string GetStatueIconId(string statueId, bool isBase) => GetIconBuildingPath(statueId) + (isBase ? "_base" : "");

    /// <summary>Colours the icon of a statue in bronze, silver or gold.</summary>
    public static void SetStatueIconColor(Image image, StatuesLevel statuesLevel)
    {
        image.Style = greyStyle;
        image.Tint = statueColours[(int)statuesLevel];
    }

    // --- icons; the caller must release what it has loaded

    /// <summary>For each image, the icon that it was last told to show. The icon may still be loading.</summary>
    static readonly ConditionalWeakTable<Image, AddressableAsset<Picture>> lastRequestedIcons = [];

    /// <summary>Loads the icon of a building and shows it in the image.</summary>
    public static async Task<AddressableAsset<Picture>> LoadBuildingIcon(string addressableId, Image image)
    {
        var icon = new AddressableAsset<Picture>(GetIconBuildingPath(addressableId));
        await ShowIcon(icon, image);
        return icon;
    }

    /// <summary>Loads an icon and shows it in the image. If the image has received another one meanwhile, changes nothing and returns false.</summary>
    static async Task<bool> ShowIcon(AddressableAsset<Picture> icon, Image image)
    {
        lastRequestedIcons.AddOrUpdate(image, icon);
        var picture = await icon.Load();
        var isStillWanted = lastRequestedIcons.TryGetValue(image, out var lastIcon) && lastIcon == icon;
        if (isStillWanted)
            image.Picture = picture;
        return isStillWanted;
    }

    /// <summary>Loads an icon and shows it in the image. Unloads the icon that the image showed before.</summary>
    public static Task<AddressableAsset<Picture>> LoadIcon(string addressableId, Image image, AddressableAsset<Picture>? previous)
    {
        ReleaseIcon(previous);
        return LoadBuildingIcon(addressableId, image);
    }

    /// <summary>Unloads an icon.</summary>
    /// <returns>Always null, so that the caller can clear its field in the same line.</returns>
    public static AddressableAsset<Picture>? ReleaseIcon(AddressableAsset<Picture>? icon)
    {
        icon?.Dispose();
        return null;
    }

    /// <summary>
    /// Loads the icon of a statue and shows it in the image, coloured in bronze, silver or gold. Icons of Big Five collections keep their own colours.
    /// </summary>
    /// <param name="isBase">Whether to show the icon that only consists of the statue's pedestal.</param>
    public static async Task<AddressableAsset<Picture>> LoadStatueIcon(string statueId,
        Image image, StatuesLevel statuesLevel, CollectionType collectionType, bool isBase)
    {
        var icon = new AddressableAsset<Picture>(GetStatueIconId(statueId, isBase));
        var isShown = await ShowIcon(icon, image);
        if (!isShown)
            return icon;

        var isMadeOfMetal = collectionType != CollectionType.BIG_5 && statuesLevel >= StatuesLevel.BRONZE;
        if (isMadeOfMetal)
            SetStatueIconColor(image, statuesLevel);
        else
        {
            image.Style = PictureStyle.Fit;
            image.Tint = Colour.White;
        }

        return icon;
    }
}
