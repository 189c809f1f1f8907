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

    /// <summary>True if the player can choose this cell. The cell without a statue, which empties the square, can always be chosen.</summary>
    public bool hasRequirements { get; private set; }

    public string? statueId => settingsSquareBuildingData?.Data.id;

    int TimesCompleted => GameData.Collections.GetCollectionTimesCompleted(statueId ?? "");

    /// <summary>True if the player has completed the statue's collection at least once.</summary>
    bool IsCompleted => TimesCompleted > 0;

    bool IsInUseElsewhere => statueId is not null && selectStatueMenu.IsInUseElsewhere(statueId);

    bool CanPlaceStatue => IsCompleted && !IsInUseElsewhere;

    /// <summary>True if the cell shows a statue that the player can place on this square.</summary>
    bool HasUsableStatue => statueId is not null && hasRequirements;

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

    /// <summary>Previews the statue. If it is new, its badge disappears.</summary>
    public void OnClick()
    {
        selectStatueMenu.PreviewStatue(statueId);
        var isNewStatue = HasUsableStatue && card.NewBadge.IsActiveSelf;
        if (!isNewStatue)
            return;

        NotificationHelper.MarkAsSeen(CurrentSeenId, SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY);
        card.NewBadge.SetActive(false);
    }

    public void SetPreviewing(bool isPreviewed) => card.PreviewFrame.SetActive(isPreviewed);

    /// <summary>Updates the cell.</summary>
    /// <param name="fillIcon">True to also load the picture, because the cell shows another statue than before.</param>
    public void FillView(bool fillIcon)
    {
        FillRequirements();
        hasRequirements = statueId is null || CanPlaceStatue;
        card.NewBadge.SetActive(HasUsableStatue && IsNewStatue());
        if (fillIcon)
            FillIcon().Forget();

        var isApplied = selectStatueMenu.IsApplied(statueId);
        card.AppliedMark.SetActive(isApplied);

        // the applied statue is previewed until the player taps another one
        SetPreviewing(isApplied);
    }

    /// <summary>Returns true if the player hasn't seen the statue since the last completion of its collection.</summary>
    bool IsNewStatue() => NotificationHelper.CheckNotificationIsNew(CurrentSeenId, SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY, addIfNew: false);

    /// <summary>Shows the statue's name, or the reason why it can't be placed here.</summary>
    void FillRequirements()
    {
        if (statueId is null)
        {
            card.NameText.Content = DecorationTexts.GetText("no_statue");
            card.SetLockReason(null);
            return;
        }

        var name = HelperCore.GetLocalizedCollection(statueId);
        card.NameText.Content = name;
        if (!IsCompleted)
            card.SetLockReason(TextFormat.FillPlaceholders(DecorationTexts.GetText("set_incomplete"), name));
        else if (IsInUseElsewhere)
            card.SetLockReason(DecorationTexts.GetText("on_another_square"), hasPadlock: false);
        else
            card.SetLockReason(null);
    }

    /// <summary>Shows the statue's picture as soon as it is loaded. The cell that removes the statue shows an empty pedestal.</summary>
    async Task FillIcon()
    {
        var statue = settingsSquareBuildingData;
        card.Picture.Picture = null;
        HelperCity.ReleaseIcon(addressableHandleItemIcon);
        addressableHandleItemIcon = null;
        if (statue is null)
        {
            ShowEmptyPedestal();
            return;
        }

        // there are no pictures for levels above gold
        var earnedLevel = StatueBuildingData.GetStatueLevel(statue.Data, TimesCompleted);
        var shownLevel = (StatuesLevel)Math.Min((int)earnedLevel, (int)StatuesLevel.GOLD);
        var icon = await StatuePopupElementFactory.LoadStatuePicture(statue.Data.id, card.Picture, shownLevel, statue.Data.statueType);

        // the cell may show another statue when the picture is loaded
        var isStillShown = !IsDestroyed && statue == settingsSquareBuildingData;
        if (isStillShown)
            addressableHandleItemIcon = icon;
        else
            HelperCity.ReleaseIcon(icon);
    }

    void ShowEmptyPedestal()
    {
        card.Picture.Picture = Icons.GetModelPicture("pedestal_bronze");
        card.Picture.Style = PictureStyle.Fit;
        card.Picture.Tint = Colour.White;
    }

    protected override void OnDestroyed() => addressableHandleItemIcon = HelperCity.ReleaseIcon(addressableHandleItemIcon);

    /// <summary>On a new device, marks all statues as seen that the player has already earned.</summary>
    sealed class StatueOneTimeHints : IOneTimeHints
    {
        // waits until the city is loaded, because the list of the statues that the player has earned is loaded together with it
        public void MarkAllHintsAsSeen() => EventManager.Instance.AddListenerOnce<OnEndLoadGameSystems>(static _ => MarkEarnedStatuesAsSeen());

        static void MarkEarnedStatuesAsSeen()
        {
            List<string> seenIds = [];
            foreach (var save in GameData.Get<RuntimeCollectionsScriptable>().PlayerData.collectionsSaveData)
                if (save.timesCompleted > 0)
                    seenIds.Add(GetSeenId(save.collectionId, save.timesCompleted));
            PlayerPrefs.SetObject(SelectStatueMenu.ADVISE_NEW_STATUE_ITEM_KEY, seenIds);
        }
    }
}
