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
    int fills;

    protected override void OnDestroyed() => Dispose();

    public void Fill(SeasonPassData season, Action onTimesUp)
    {
        Dispose();
        if (seasonNameText is not null)
            seasonNameText.Content = CurrentSeason.GetName(season);
        if (seasonNumberText is not null)
            seasonNumberText.Content = TextFormat.Fill(StringTables.Get(Texts.SeasonPass, KEY_SEASON_NUMBER), season.seasonNumber);
        Load(openSeasonIcon, season.openSeasonIcon);
        Load(sellPremiumIcon, season.premiumIcon);
        for (var index = 0; index < sidePremiumIcons.Length; index++)
            Load(sidePremiumIcons[index], season.sidePremiumIcons.ElementAtOrDefault(index));
        seasonPassEndTimer?.SetTimer(season.endDate, onTimesUp);
    }

    public void Dispose()
    {
        fills++;
        disposableList.ForEach(static handle => handle.Release());
        disposableList.Clear();
    }

    void Load(SeasonIconView? view, SeasonIconData? data)
    {
        if (view is not null)
            LoadSeasonIcon(view, data).Forget();
    }

    async Task LoadSeasonIcon(SeasonIconView view, SeasonIconData? data)
    {
        view.Object.SetActive(data is { enable: true });
        if (data is not { enable: true })
            return;
        var currentFill = fills;
        view.text.Content = StringTables.Get(Texts.SeasonPass, data.localizationId);
        var handle = await HelperCore.LoadImageSpriteAsync(view.icon, data.iconAddressableId);
        if (currentFill == fills)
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
        var column = parent.Column(null, Theme.SpacingXS, name: "promise").SetSize(grow: 1);
        column.Get<ColumnLayout>()!.Alignment = new(0.5f);
        var pictureArea = column.Child("picture").SetSize(height: size);
        pictureArea.AddSkyBackground(size * 0.8f);
        var icon = pictureArea.Picture(null, size);
        icon.Object.PinAt(new(0.5f), new(size * 0.92f));
        var text = column.Text("", Theme.Message with { Size = 17 });
        return column.Add<SeasonIconView>(view => (view.icon, view.text) = (icon, text));
    }
}
