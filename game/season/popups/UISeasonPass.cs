namespace Vantor.UI;

/// <summary>Shows a season's name, number, main rewards and remaining time.</summary>
public sealed class UISeasonPass : Component
{
    const string KEY_SEASON_NUMBER = "season_number";

    public Text? seasonNameText, seasonNumberText;
    public SeasonIconView? openSeasonIcon, sellPremiumIcon;
    public SeasonIconView[] sidePremiumIcons = [];
    public TimerUI? seasonPassEndTimer;

    /// <summary>The pictures that this component has loaded, and must release.</summary>
    readonly List<AddressableAsset<Picture>> disposableList = [];

    /// <summary>Changes each time when the component is filled or emptied. A picture that arrives after that is no longer needed.</summary>
    int fillCount;

    protected override void OnDestroyed() => Dispose();

    /// <summary>Shows a season. Parts that the popup doesn't have are left out.</summary>
    /// <param name="onTimesUp">Called when the season ends.</param>
    public void Fill(SeasonPassData season, Action onTimesUp)
    {
        // releases the pictures of the season that was shown before
        Dispose();

        seasonNameText?.Content = CurrentSeason.GetSeasonName(season);
        seasonNumberText?.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.SeasonPass, KEY_SEASON_NUMBER), season.seasonNumber);

        StartLoadingIcon(openSeasonIcon, season.openSeasonIcon);
        StartLoadingIcon(sellPremiumIcon, season.premiumIcon);

        // if the season has fewer side icons than the popup has places, the other places stay hidden
        var sideIcons = GetSideIcons(season);
        for (var index = 0; index < sidePremiumIcons.Length; index++)
            StartLoadingIcon(sidePremiumIcons[index], sideIcons.ElementAtOrDefault(index));

        seasonPassEndTimer?.SetTimer(season.endDate, onTimesUp);
    }

    /// <summary>Returns the icons of the smaller rewards. Leaves out the season's skin if the player owns it from an earlier year, because the last reward is
    /// then another one.</summary>
    static List<SeasonIconData> GetSideIcons(SeasonPassData season)
    {
        List<SeasonIconData> icons = [.. season.sidePremiumIcons];
        var ownsSkin = GameData.Get<RuntimePlayerSkinsScriptable>().Data.GetUnlockedSkinById(season.skinId) is not null;
        if (ownsSkin)
            icons.RemoveAll(icon => icon.iconAddressableId == $"{season.skinId}_icon");
        return icons;
    }

    /// <summary>Releases the loaded pictures.</summary>
    public void Dispose()
    {
        fillCount++;
        disposableList.ForEach(static handle => handle.Release());
        disposableList.Clear();
    }

    void StartLoadingIcon(SeasonIconView? view, SeasonIconData? data)
    {
        if (view is not null)
            LoadSeasonIcon(view, data).Forget();
    }

    /// <summary>Shows an icon with its text, or hides the view if the season has no such icon.</summary>
    async Task LoadSeasonIcon(SeasonIconView view, SeasonIconData? data)
    {
        var hasIcon = data is { enable: true };
        view.Object.SetActive(hasIcon);
        if (!hasIcon)
            return;

        view.text.Content = StringTables.Get(TextTables.SeasonPass, data!.localizationId);
        var fillCountAtStart = fillCount;
        var picture = await HelperCore.LoadImageSpriteAsync(view.icon, data.iconAddressableId);

        // while the picture was loading, the popup may have been closed or filled with another season
        var isStillNeeded = fillCountAtStart == fillCount;
        if (isStillNeeded)
            disposableList.Add(picture);
        else
            picture.Release();
    }
}

/// <summary>Shows one of a season's main rewards as a picture with a text.</summary>
public sealed class SeasonIconView : Component
{
    public Image icon = null!;
    public Text text = null!;

    /// <summary>Builds the picture on a light background, and the text below it.</summary>
    /// <param name="size">The height of the background.</param>
    public static SeasonIconView Build(SceneObject parent, float size = 150)
    {
        var column = parent.AddColumn(spacing: Theme.SpacingXS, name: "season reward").SetSize(grow: 1);
        column.CentreChildrenVertically();

        var pictureArea = column.AddChild("picture").SetSize(height: size);
        pictureArea.AddSkyBackground(pictureWidth: size * 0.8f);

        // the picture is slightly smaller than the background
        var pictureSize = size * 0.92f;
        var icon = pictureArea.AddEmptyPicture(pictureSize);
        icon.PinAt(Anchor.Centre, size: new(pictureSize));

        var text = column.AddEmptyText(Theme.Message with { FontSize = 17 });
        return column.Add<SeasonIconView>(view =>
        {
            view.icon = icon;
            view.text = text;
        });
    }
}
