namespace Tests.Content;

public class PortraitsTests : WorldTest
{
    /// <summary>Lets the world load the pictures that the build has drawn of all models.</summary>
    void RegisterModelPictures() => new ModelThumbnailsFeature().AddTo(World);

    [Theory]
    [InlineData("teddy_bear_icon")]
    [InlineData("home_and_furniture_icon")]
    [InlineData("player_character0")]
    [InlineData("character-cindy-neutral[half]")]
    [InlineData("character-jarrod-king_of_the_auction[icon]")]
    public void Pictures_of_items_categories_and_characters_can_be_loaded(string address)
    {
        RegisterModelPictures();
        var handle = World.Assets.Load<Picture>(address);
        RunUntil(() => handle.HasFinishedLoading);
        Assert.NotNull(handle.Asset);
        handle.Release();
    }

    [Fact]
    public void Every_icon_that_can_stand_in_a_text_has_its_picture()
    {
        // connects the numbers that stand for icons in a text with the pictures
        new UiKitTestScenesFeature().AddTo(World);

        var generalIcons = Enum.GetValues<EnumIcons>().Where(static icon => icon != EnumIcons.NONE).Select(static icon => (int)icon);
        var settings = new SettingsFolder(ContentFolder.GetSubfolderPath("settings"));
        var carIcons = settings.ReadSection<List<SettingsCarData>>("HaulShopCarConfig").Select(static car => car.fontIconId);
        var boxIcons = settings.ReadSection<List<SettingsMysteryBoxData>>("MysteryboxConfig").Select(static box => box.GetTextIconId());
        int[] iconNumbers = [.. generalIcons, .. carIcons, .. boxIcons];
        Assert.All(iconNumbers, static number => Assert.NotNull(RichTextResources.FindIconByNumber(number)));
    }

    [Fact]
    public void Pictures_named_in_the_settings_exist_and_match_the_map_buildings()
    {
        RegisterModelPictures();
        var settingsFolder = new SettingsFolder(ContentFolder.GetSubfolderPath("settings"));
        var settings = new DatabaseGlobalSettingsScriptable(settingsFolder);

        // if a pin's auctions take place in a certain city, the pin has a photo of the place, such as a garage in this city
        var pinsWithPhoto = settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .FindAll(static pin => pin.cityLocation != CityLocation.NONE);
        var mysteryBoxes = settingsFolder.ReadSection<List<SettingsMysteryBoxData>>("MysteryboxConfig");
        string[] pictures = [.. pinsWithPhoto.Select(GetPhotoName), .. FindIconNames(settings, mysteryBoxes)];
        Assert.All(pictures, picture => Assert.True(World.Assets.Exists(picture), picture));

        // if the map shows a building at the pin, the photo must show it in the same colours
        foreach (var pin in pinsWithPhoto.Where(static pin => pin.cityPlace != CityPlace.NONE))
            AssertPhotoHasColoursOfBuilding(pin);
    }

    static string GetPhotoName(GameplayPinData pin) => $"pin_image_{pin.cityLocation}_{pin.cityPlace}".ToLowerInvariant();

    /// <summary>Returns the names of the icons of all items, item categories, mystery boxes and buildings.</summary>
    static string[] FindIconNames(DatabaseGlobalSettingsScriptable settings, List<SettingsMysteryBoxData> mysteryBoxes)
    {
        var items = settings.Get<DatabaseItemsScriptable>().items;
        var itemIcons = items.Select(static item => item.Data.GetIconAddressableID());
        var categoryIcons = items.Select(static item => item.Data.GetCategoryIconAddressableID());

        var closedBoxIcons = mysteryBoxes.Select(static box => box.iconId);
        var openBoxIcons = mysteryBoxes.Select(static box => $"{box.iconId}_open");

        var buildingLevels = settings.Get<DatabaseBuildingsScriptable>().RecordContainers.SelectMany(static path => path.Data.buildingsData);
        var buildingIcons = buildingLevels.Select(static level => $"{level.addressableId}_icon");
        return [.. itemIcons, .. categoryIcons, .. closedBoxIcons, .. openBoxIcons, .. buildingIcons];
    }

    /// <summary>Checks that a pin's photo has the colours of the building that the map shows there.</summary>
    static void AssertPhotoHasColoursOfBuilding(GameplayPinData pin)
    {
        var building = ModelLibrary.Shared.GetModel($"map_place_{pin.cityPlace}".ToLowerInvariant());
        var photo = ModelLibrary.Shared.GetModel(GetPhotoName(pin));
        Assert.All(building.ColourNames, colourName => Assert.Equal(GetColour(building, colourName), GetColour(photo, colourName)));
    }

    static PaletteColour GetColour(Model model, string colourName) => model.Colours[model.ColourNames.ToList().IndexOf(colourName)];
}
