namespace Tests.Content;

public class PortraitsTests : WorldTest
{
    [Theory]
    [InlineData("teddy_bear_icon")]
    [InlineData("home_and_furniture_icon")]
    [InlineData("player_character0")]
    [InlineData("character-cindy-neutral[half]")]
    [InlineData("character-jarrod-king_of_the_auction[icon]")]
    public void Pictures_of_items_categories_and_characters_can_be_loaded(string address)
    {
        new ModelThumbnailsFeature().AddTo(World);
        var handle = World.Assets.Load<Picture>(address);
        RunUntil(() => handle.HasFinishedLoading);
        Assert.NotNull(handle.Asset);
        handle.Release();
    }

    [Fact]
    public void Every_icon_that_can_stand_in_a_text_has_its_picture()
    {
        new UiKitTestScenesFeature().AddTo(World);
        var settings = new SettingsFolder(ContentFolder.GetSubfolderPath("settings"));
        int[] icons =
        [
            .. Enum.GetValues<EnumIcons>().Where(static icon => icon != EnumIcons.NONE).Select(static icon => (int)icon),
            .. Read<SettingsCarData>("HaulShopCarConfig").Select(static car => car.fontIconId),
            .. Read<SettingsMysteryBoxData>("MysteryboxConfig").Select(static box => box.GetTextIconId()),
        ];
        Assert.DoesNotContain(icons, static icon => RichTextResources.FindIconByNumber(icon) is null);

        T[] Read<T>(string section) => JsonSerializer.Deserialize<T[]>(settings.ReadSectionJson(section), GameJson.Options)!;
    }

    [Fact]
    public void Pictures_named_in_the_settings_exist_and_match_the_map_buildings()
    {
        new ModelThumbnailsFeature().AddTo(World);
        var folder = new SettingsFolder(ContentFolder.GetSubfolderPath("settings"));
        var settings = new DatabaseGlobalSettingsScriptable(folder);
        string[] pictures =
        [
            .. settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData.Where(static pin => pin.cityLocation != default)
                .Select(static pin => $"pin_image_{pin.cityLocation}_{pin.cityPlace}".ToLowerInvariant()),
            .. settings.Get<DatabaseItemsScriptable>().items
                .SelectMany(static item => new[] { item.Data.GetIconAddressableID(), item.Data.GetCategoryIconAddressableID() }),
            .. folder.ReadSection<List<SettingsMysteryBoxData>>("MysteryboxConfig").SelectMany(static box => new[] { box.iconId, $"{box.iconId}_open" }),
            .. settings.Get<DatabaseBuildingsScriptable>().RecordContainers.SelectMany(static path => path.Data.buildingsData)
                .Select(static level => $"{level.addressableId}_icon"),
        ];
        Assert.DoesNotContain(pictures, picture => !World.Assets.Exists(picture));

        // compares the colours of each building on the map with those of its photo
        var models = ModelLibrary.Shared;
        Assert.All(settings.Get<SettingsMapGameplayPinsScriptable>().Data.gameplayPinsData
            .Where(static pin => pin.cityLocation != default && pin.cityPlace != default), pin =>
            {
                var house = models.GetModel($"map_place_{pin.cityPlace}".ToLowerInvariant());
                var photo = models.GetModel($"pin_image_{pin.cityLocation}_{pin.cityPlace}".ToLowerInvariant());
                Assert.All(house.ColourNames, name => Assert.Equal(ColourOf(house, name), ColourOf(photo, name)));
            });

        static PaletteColour ColourOf(Model model, string name) => model.Colours[model.ColourNames.ToList().IndexOf(name)];
    }
}
