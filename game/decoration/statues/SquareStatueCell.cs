using Vantor.App;

namespace Vantor.UI;

/// <summary>A cell for one statue, which is available, locked or in use on another square.</summary>
public sealed class SquareStatueCell : FancyGridViewCell<SquareStatueItemData, SquareStatueContext>
{
    public static readonly PooledTemplate<ReusableCell<SquareStatueItemData, SquareStatueContext>> CellTemplate = new("statue", static parent =>
    {
        SquareStatueCell cell = null!;
        var card = SkinOrStatueCard.Build(parent, "statue", SkinOrStatueCard.CardSize, () => cell.OnClick());
        return cell = card.CardObject.Add<SquareStatueCell>(created => created.card = card);
    });

    SkinOrStatueCard card = null!;
    SelectStatueMenu selectStatueMenu = null!;
    AddressableAsset<Picture>? addressableHandleItemIcon;

    /// <summary>The settings of the statue; null for the cell that removes the statue from the square.</summary>
    public SettingsStatueBuildingScriptable? settingsSquareBuildingData { get; private set; }

    /// <summary>True if the statue can be placed on this square.</summary>
    public bool hasRequirements { get; private set; }

    public string? statueId => settingsSquareBuildingData?.Data.id;

    int TimesCompleted => GameData.Collections.GetCollectionTimesCompleted(statueId ?? "");

    string CurrentSeenId => GetSeenId(statueId, TimesCompleted);

    /// <summary>Returns the id that is stored when the player has seen a statue.
    /// It changes with each completion of the collection, which makes the statue new again.</summary>
    static string GetSeenId(string? statueId, int timesCompleted) => $"{statueId}_{timesCompleted}";

    public override void UpdateContent(SquareStatueItemData item)
    {
        Context.cellSkins[item] = this;
        selectStatueMenu = item.selectStatueMenu;
        settingsSquareBuildingData = item.squareStatueSaveData;
        FillView(fillIcon: true);
    }

    public void OnClick()
    {
        selectStatueMenu.PreviewStatue(statueId);
        if (statueId is null || !hasRequirements || !card.NewBadge.IsActiveSelf)
            return;

        NotificationHelper.MarkAsSeen(CurrentSeenId, SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY);
        card.NewBadge.SetActive(false);
    }

    public void SetPreviewing(bool isPreviewed) => card.PreviewFrame.SetActive(isPreviewed);

    public void FillView(bool fillIcon)
    {
        hasRequirements = FillRequirements();
        card.NewBadge.SetActive(statueId is not null && hasRequirements
            && NotificationHelper.CheckNotificationIsNew(CurrentSeenId, SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY, addIfNew: false));
        if (fillIcon)
            FillIcon().Forget();
        var isApplied = selectStatueMenu.IsApplied(statueId);
        card.AppliedMark.SetActive(isApplied);
        card.PreviewFrame.SetActive(isApplied);
    }

    bool FillRequirements()
    {
        var isUsed = statueId is { } id && selectStatueMenu.IsInUseElsewhere(id);
        var isMissing = statueId is not null && TimesCompleted == 0;
        card.NameText.Content = statueId is null ? DecorationTexts.GetText("no_statue") : HelperCore.GetLocalizedCollection(statueId);
        card.SetLockReason(isMissing ? TextFormat.FillPlaceholders(DecorationTexts.GetText("set_incomplete"), card.NameText.Content)
            : isUsed ? DecorationTexts.GetText("on_another_square") : null, hasPadlock: isMissing);
        return !isMissing && !isUsed;
    }

    async Task FillIcon()
    {
        var statue = settingsSquareBuildingData;
        var previousIcon = addressableHandleItemIcon;
        card.Picture.Picture = null;
        addressableHandleItemIcon = null;
        HelperCity.ReleaseIcon(previousIcon);
        if (statue is null)
        {
            (card.Picture.Picture, card.Picture.Style, card.Picture.Tint) = (Icons.GetPortrait("pedestal_bronze"), PictureStyle.Fit, Colour.White);
            return;
        }

        var level = StatueBuildingData.GetStatueLevel(statue.Data, TimesCompleted);
        var icon = await HelperCity.LoadStatueIcon(statue.Data.id, card.Picture, (StatuesLevel)Math.Min((int)level, 2), statue.Data.statueType, false);
        if (IsDestroyed || statue != settingsSquareBuildingData)
            HelperCity.ReleaseIcon(icon);
        else
            addressableHandleItemIcon = icon;
    }

    protected override void OnDestroyed() => addressableHandleItemIcon = HelperCity.ReleaseIcon(addressableHandleItemIcon);

    /// <summary>On a new device, marks all statues as seen that the player has already earned.</summary>
    sealed class StatueOneTimeHints : IOneTimeHints
    {
        // waits until the city is loaded, because the list of the statues that the player has earned is loaded together with it
        public void MarkAllHintsAsSeen() => EventManager.Instance
            .AddListenerOnce<OnEndLoadGameSystems>(static _ => PlayerPrefs.SetObject<List<string>>(SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY,
                [.. GameData.Get<RuntimeCollectionsScriptable>().PlayerData.collectionsSaveData
                    .Where(static save => save.timesCompleted > 0).Select(static save => GetSeenId(save.collectionId, save.timesCompleted))]));
    }
}
