using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>Lets the player try, put on, take off and buy the skins of one kind at one place: a building, a gallery room or the town. Owners hear what he looks at, and show it.</summary>
public partial class SkinsMenu : Component
{
    public const string ADVISE_NEW_SKIN_ITEM_KEY = "advise_new_skin_item";

    const string VIRTUAL_TRANSACTION_EXTRA_INFO = "Skin", LOCALIZATION_BUY_KEY = "buy_button", FIRST_TIME_TYPE_SKINS_FORMAT = "first_time_{0}_skins";

    /// <summary>Seconds for which a skin is worn before the server hears of it.</summary>
    const float BeforeTelling = 2;

    /// <summary>Lock a skin whatever the player's level.</summary>
    public static readonly RequirementsType[] requirementsType = [RequirementsType.SEASON_PASS, RequirementsType.LOCKED];

    public GameProductBuyButton buyButton = null!;
    public SceneObject buyButtonGroup = null!, tabsParent = null!;
    public Text? tabTitle;
    public Text balance = null!;

    /// <summary>None until the menu has a face.</summary>
    public SkinsScrollView? scrollView;

    /// <summary>Which of the explanations is its own: "house", "room" or "town".</summary>
    public string howToPlayType = "house";

    /// <summary>Hides each change behind the painter's sheet, which falls for so many seconds.</summary>
    public bool doFade;
    public float timeStartFade = 0.35f;

    readonly List<SkinTab> tabs = [];

    /// <summary>What the server holds for each place that was opened. A skin put on in one tab is sent when that is left, whatever happened in the others.</summary>
    readonly Dictionary<string, string?> serverAppliedSkins = [];
    List<SkinCell> cells = [];
    SkinCell? previewSkinCell;
    Routine? telling;

    public CallbackList OnOpen { get; } = new();
    public CallbackList OnClose { get; } = new();

    /// <summary>Told the place and the skin; without an id it wears its basic look.</summary>
    public CallbackList<(SkinType Type, SkinSubType Place, string? SkinId)> OnPreview { get; } = new();
    public CallbackList<(SkinType Type, SkinSubType Place)> OnTabChanged { get; } = new();

    public SkinType SkinType { get; private set; } = SkinType.NONE;

    /// <summary>Tells places of one kind apart, such as "room2".</summary>
    public string ExtraPlacementInfo { get; private set; } = "";

    public SkinSubType selectedTabId { get; private set; } = SkinSubType.NONE;

    /// <summary>What is seen at the place now; none for the basic look.</summary>
    public string? previewSkinId { get; private set; }

    public bool doingFade { get; private set; }

    static SettingsSkinsData Settings => Containers.Get<SettingsSkinsScriptable>().Data;

    public static PlayerSkinsData GetRuntimeSkinData() => Containers.Get<RuntimePlayerSkinsScriptable>().Data;

    public string GetPlacement() => RuntimePlayerSkinsScriptable.GetPlacement(SkinType, selectedTabId, ExtraPlacementInfo);

    public SkinSubType GetSubType() => selectedTabId;

    /// <summary>The owned skin that the place wears.</summary>
    public SkinData? GetSkinData() => GetRuntimeSkinData().GetSkinByPlacement(SkinType, GetPlacement());

    public static bool IsSkinUnlocked(string? skinId) => skinId is null || GetRuntimeSkinData().GetUnlockedSkinById(skinId) is not null;

    List<SkinSubType> SubTypes => [.. Settings.GetSkinsByType(SkinType, GetRuntimeSkinData()).Select(static skin => skin.subType).Distinct()];

    // --- opening and closing

    /// <summary>Prepares the menu for one owner.</summary>
    public async Task Initialize(SkinType skinType, bool checkTutorial, string extraPlacementInfo)
    {
        (SkinType, ExtraPlacementInfo, selectedTabId) = (skinType, extraPlacementInfo, SkinSubType.NONE);
        if (scrollView is null)
            return;
        tabs.ForEach(static tab => tab.Object.ReturnToPool());
        tabs.Clear();
        foreach (var subType in SubTypes)
        {
            var tab = SkinTab.Template.Take(tabsParent);
            tab.Initialize(this, subType);
            tabs.Add(tab);
        }
        tabsParent.SetActive(tabs.Count > 1);
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || SkinType != skinType || ExtraPlacementInfo != extraPlacementInfo)
            return;
        await GoToFirstTab();
        if (checkTutorial)
            CheckFirstTime();
    }

    async Task GoToFirstTab()
    {
        if (SubTypes is [var first, ..])
            await GoToTab(first, goFirstTab: true);
    }

    public async Task Open()
    {
        await GoToFirstTab();
        OnOpen.Invoke();
        CheckFirstTime();
    }

    void CheckFirstTime()
    {
        var key = string.Format(FIRST_TIME_TYPE_SKINS_FORMAT, howToPlayType);
        if (PlayerPrefs.GetString(key).Length > 0)
            return;
        Send(new TriggerOpenPopup(DecorationPages.HowToDressOf(howToPlayType)));
        PlayerPrefs.SetString(key, key);
    }

    public void Close()
    {
        if (selectedTabId == SkinSubType.NONE)
            return;
        HidePrice();
        UndoLastPreviewIfNotUnlocked();
        SendServerAppliedSkin().Forget();
        SetSeenCellsNotification();
        OnClose.Invoke();
        selectedTabId = SkinSubType.NONE;
    }

    // --- tabs

    public Task GoToTab(SkinSubType subType, bool goFirstTab)
    {
        if (subType == selectedTabId || scrollView is null)
            return Task.CompletedTask;
        HidePrice();
        UndoLastPreviewIfNotUnlocked();
        if (!goFirstTab)
        {
            SendServerAppliedSkin().Forget();
            SetSeenCellsNotification();
        }
        selectedTabId = subType;
        tabs.ForEach(tab => tab.SetSelected(subType));
        if (tabs.Find(tab => tab.subType == subType) is { } selected)
            tabTitle?.Content = selected.GetTitleText();
        previewSkinId = GetSkinData()?.skinConfigId;
        serverAppliedSkins.TryAdd(GetPlacement(), previewSkinId);
        UpdateCells();
        previewSkinCell = cells.Find(cell => cell.skinId == previewSkinId);
        OnTabChanged.Invoke((SkinType, subType));
        UpdateCategoryNotification();
        return Task.CompletedTask;
    }

    public void UpdateCells()
    {
        var place = GetPlacement();
        List<SkinItemData> items = [Item(null)];
        items.AddRange(Settings.GetSkinsByType(SkinType, GetRuntimeSkinData()).Where(skin => skin.subType == selectedTabId).Select(skin => Item(skin.id)));
        scrollView!.UpdateData(items);
        cells = scrollView.GetCellViews();

        SkinItemData Item(string? id) => new() { skinsMenu = this, skinType = SkinType, skinPlacement = place, skinId = id, defaultIcon = id is null ? Icons.Portrait(BasicLookOf(SkinType, selectedTabId)) : null };
    }

    static string BasicLookOf(SkinType type, SkinSubType area) => type switch
    {
        SkinType.CITY => "town_view",
        SkinType.GALLERY => "gallery",
        SkinType.INTERN_GALLERY => $"skin_gallery-{area}-basic".ToLowerInvariant(),
        _ => $"{type}-{area}".ToLowerInvariant(),
    };

    // --- trying

    public void PreviewSkin(string? skinId)
    {
        if (skinId == previewSkinId || buyButton.IsBuying)
            return;
        previewSkinId = skinId;
        cells = scrollView!.GetCellViews();
        foreach (var cell in cells)
        {
            cell.SetPreviewing(cell.skinId == skinId);
            if (cell.skinId == skinId)
                previewSkinCell = cell;
        }
        OnPreview.Invoke((SkinType, selectedTabId, skinId));
        HidePrice();
        if (IsSkinUnlocked(skinId))
        {
            ApplySkin();
            // whoever ends the game over the open menu keeps what he has put on
            StopRoutine(telling);
            telling = CallLater(BeforeTelling, () => SendServerAppliedSkin(hasLoading: false).Forget());
        }
        else if (previewSkinCell is { hasRequirements: true, settingsSkinData: { } skin })
        {
            buyButtonGroup.SetActive(true);
            ShowBalance(previewSkinCell.FindPrice()?.currencySubType);
            buyButton.Fill(skin.gameProductId, () => OnSelectedSkinBought(skin).Forget(), VIRTUAL_TRANSACTION_EXTRA_INFO, StringTables.Get(Texts.Base, LOCALIZATION_BUY_KEY));
        }
    }

    void HidePrice()
    {
        buyButtonGroup.SetActive(false);
        ShowBalance(null);
    }

    /// <summary>The place wears what is looked at; the server is told when the player goes on, or stays with it.</summary>
    void ApplySkin()
    {
        Wear(SkinType, GetPlacement(), previewSkinId);
        cells.ForEach(static cell => cell.FillView(fillIcon: false));
    }

    static void Wear(SkinType type, string placement, string? skinId)
    {
        var skins = GetRuntimeSkinData();
        while (skins.GetSkinByPlacement(type, placement) is { } worn && worn.skinConfigId != skinId)
            skins.RemoveLocalSkin(type, placement, worn.skinConfigId);
        if (skinId is not null)
            skins.ApplyLocalSkin(type, placement, skinId);
    }

    async Task OnSelectedSkinBought(SettingsSkinData skin)
    {
        HidePrice();
        Send(new OnSkinBought(skin));
        // whoever has gone on meanwhile owns it, and may put it on later
        if (previewSkinId != skin.id)
            return;
        ApplySkin();
        await SendServerAppliedSkin();
    }

    /// <summary>Tells the server what the place wears, if that is another skin than it holds.</summary>
    async Task SendServerAppliedSkin(bool hasLoading = true)
    {
        if (selectedTabId == SkinSubType.NONE)
            return;
        var (type, area, placement, worn) = (SkinType, selectedTabId, GetPlacement(), GetSkinData()?.skinConfigId);
        var held = serverAppliedSkins.GetValueOrDefault(placement);
        if (worn == held)
            return;
        serverAppliedSkins[placement] = worn;
        var status = Containers.Get<RuntimePlayerStatusScriptable>().Data;
        try
        {
            if (worn is null)
                await PlayerSkinsRequests.PostPlayerRemoveSkin(held!, placement, saveForLater: false, hasLoading);
            else
                await PlayerSkinsRequests.PostPlayerApplySkin(worn, placement, hasLoading);
        }
        catch (OperationCanceledException)
        {
            serverAppliedSkins[placement] = held;
            if (World.IsRunning)
                TakeBack(type, area, placement, worn, held);
            throw;
        }
        status.ResetTemporaryCollectedNW();
        // the answer brought the record as the server has it: what was put on since stays on
        if (!IsDestroyed && selectedTabId != SkinSubType.NONE && IsSkinUnlocked(previewSkinId))
            Wear(SkinType, GetPlacement(), previewSkinId);
    }

    /// <summary>After a refusal the place wears again what the server keeps, unless the player has put on something else since.</summary>
    void TakeBack(SkinType type, SkinSubType area, string placement, string? refused, string? held)
    {
        if (GetRuntimeSkinData().GetSkinByPlacement(type, placement)?.skinConfigId != refused)
            return;
        Wear(type, placement, held);
        // he may be in another room by now
        if (IsDestroyed || placement != RuntimePlayerSkinsScriptable.GetPlacement(SkinType, area, ExtraPlacementInfo))
            return;
        if (area != selectedTabId)
            OnPreview.Invoke((SkinType, area, held));
        else if (previewSkinId == refused)
            PreviewSkin(held);
    }

    void UndoLastPreviewIfNotUnlocked()
    {
        if (previewSkinCell.OrNone() is not { } shown || IsSkinUnlocked(previewSkinId))
            return;
        shown.SetPreviewing(false);
        (previewSkinId, previewSkinCell) = (GetSkinData()?.skinConfigId, null);
        OnPreview.Invoke((SkinType, selectedTabId, previewSkinId));
    }

    // --- what is new

    void SetSeenCellsNotification()
    {
        foreach (var cell in cells)
            if (!cell.IsDestroyed && cell.IsActiveNotification)
            {
                NotificationHelper.CheckNotificationIsNew(cell.skinId!, ADVISE_NEW_SKIN_ITEM_KEY, addIfNew: true);
                cell.SetNotifyObj(false);
            }
    }

    public void UpdateCategoryNotification() => tabs.ForEach(UpdateNotification);

    public void UpdateSpecificTab(SkinSubType subType) => tabs.FindAll(tab => tab.subType == subType).ForEach(UpdateNotification);

    void UpdateNotification(SkinTab tab) => tab.ShowNotify(NotificationHelper.CheckNotifySkinCategory(SkinType, tab.subType, requirementsType));

    public int GetAmountNotices() => cells.Count(static cell => cell.IsActiveNotification);

    public bool IsNotificationActive() => GetAmountNotices() > 0;

    // --- the painter's sheet

    /// <summary>Runs the change; where the menu wants it, once the sheet hides the town.</summary>
    public void ShowLoadingFade(Action change)
    {
        if (!doFade)
        {
            change();
            return;
        }
        HelperCore.StartLoading(LoadingScreenType.FADE_CONSTRUCTION);
        doingFade = true;
        // what was only tried is taken back also while the menu closes
        World.Routines.Start(Fade());

        IEnumerator Fade()
        {
            yield return new WaitSeconds(timeStartFade);
            change();
        }
    }

    public void HideLoadingFade()
    {
        if (!doFade)
            return;
        HelperCore.FinishLoading(LoadingScreenType.FADE_CONSTRUCTION);
        doingFade = false;
    }
}
