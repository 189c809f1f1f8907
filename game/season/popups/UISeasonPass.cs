namespace Vantor.UI;

/// <summary>Shows a season's name, number, main rewards and remaining time.</summary>
public sealed class UISeasonPass : Component
{
    const string KEY_SEASON_NUMBER = "season_number";

    public Text? seasonNameText, seasonNumberText;
    public SeasonIconView? openSeasonIcon, sellPremiumIcon;
    public SeasonIconView[] sidePremiumIcons = [];
    public TimerUI? seasonPassEndTimer;

    readonly List<AddressableAsset<Picture>> disposableList = [];
    int fillCount;

    protected override void OnDestroyed() => Dispose();

    public void Fill(SeasonPassData season, Action onTimesUp)
    {
        Dispose();
        if (seasonNameText is not null)
            seasonNameText.Content = CurrentSeason.GetSeasonName(season);
        if (seasonNumberText is not null)
            seasonNumberText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.SeasonPass, KEY_SEASON_NUMBER), season.seasonNumber);
        StartLoadingIcon(openSeasonIcon, season.openSeasonIcon);
        StartLoadingIcon(sellPremiumIcon, season.premiumIcon);

        // leaves out the season's skin if the player owns it from an earlier year, because the last reward is then another one
        List<SeasonIconData> sideIcons = [.. season.sidePremiumIcons];
        if (GameData.Get<RuntimePlayerSkinsScriptable>().Data.GetUnlockedSkinById(season.skinId) is not null)
            sideIcons.RemoveAll(icon => icon.iconAddressableId == $"{season.skinId}_icon");
        for (var index = 0; index < sidePremiumIcons.Length; index++)
            StartLoadingIcon(sidePremiumIcons[index], sideIcons.ElementAtOrDefault(index));
        seasonPassEndTimer?.SetTimer(season.endDate, onTimesUp);
    }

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

    async Task LoadSeasonIcon(SeasonIconView view, SeasonIconData? data)
    {
        view.Object.SetActive(data is { enable: true });
        if (data is not { enable: true })
            return;

        var currentFill = fillCount;
        view.text.Content = StringTables.Get(TextTables.SeasonPass, data.localizationId);
        var handle = await HelperCore.LoadImageSpriteAsync(view.icon, data.iconAddressableId);
        if (currentFill == fillCount)
            disposableList.Add(handle);
        else
            handle.Release();
    }
}

/// <summary>Shows one of a season's main rewards as a picture with a text.</summary>
public sealed class SeasonIconView : Component
{
    public Image icon = null!;
    public Text text = null!;

    public static SeasonIconView Build(SceneObject parent, float size = 150)
    {
        var column = parent.AddColumn(spacing: Theme.SpacingXS, name: "promise").SetSize(grow: 1);
        column.CentreChildrenVertically();
        var pictureArea = column.AddChild("picture").SetSize(height: size);
        pictureArea.AddSkyBackground(size * 0.8f);
        var icon = pictureArea.AddEmptyPicture(size);
        icon.PinAt(Anchor.Centre, size: new(size * 0.92f));
        var text = column.AddEmptyText(Theme.Message with { FontSize = 17 });
        return column.Add<SeasonIconView>(view => (view.icon, view.text) = (icon, text));
    }
}
