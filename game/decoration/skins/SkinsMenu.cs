using static Vantor.UI.UILoadingScreen;

namespace Vantor.UI;

/// <summary>
/// A menu in which the player previews, applies, removes and buys skins for a building, a gallery room or the city. The page that contains the menu shows the
/// previewed skin.
/// </summary>
public partial class SkinsMenu : Component
{
    public const string ADVISE_NEW_SKIN_ITEM_KEY = "advise_new_skin_item";

    const string VIRTUAL_TRANSACTION_EXTRA_INFO = "Skin", LOCALIZATION_BUY_KEY = "buy_button", FIRST_TIME_TYPE_SKINS_FORMAT = "first_time_{0}_skins";

    /// <summary>The seconds between applying a skin and sending it to the server.</summary>
    const float SendDelaySeconds = 2;

    /// <summary>The types of requirements that lock a skin independently of the player's level.</summary>
    public static readonly RequirementsType[] requirementsType = [RequirementsType.SEASON_PASS, RequirementsType.LOCKED];

    public GameProductBuyButton buyButton = null!;
    public SceneObject buyButtonGroup = null!, tabsParent = null!;
    public Text? tabTitle;
    public Text socialCoinsText = null!;

    /// <summary>The list of skins; null until the menu is built.</summary>
    public SkinsScrollView? scrollView;

    /// <summary>The kind of menu, which selects its help popup: "house", "room" or "town".</summary>
    public string howToPlayType = "house";

    /// <summary>True if a loading screen covers the city while its skin changes.</summary>
    public bool doFade;

    /// <summary>The seconds after which the loading screen covers the city completely, so that the skin can change.</summary>
    public float timeStartFade = 0.35f;

    readonly List<SkinTab> tabs = [];

    /// <summary>The id of the skin that the server has stored for each area, by placement id. null stands for the basic look.</summary>
    readonly Dictionary<string, string?> serverAppliedSkins = [];

    List<SkinCell> cells = [];
    SkinCell? previewSkinCell;
    Routine? sendRoutine;

    public CallbackList OnOpen { get; } = new();
    public CallbackList OnClose { get; } = new();

    /// <summary>Called when an area must show another skin. The skin's id is null for the basic look.</summary>
    public CallbackList<(SkinType Type, SkinSubType Area, string? SkinId)> OnPreview { get; } = new();
    public CallbackList<(SkinType Type, SkinSubType Area)> OnTabChanged { get; } = new();

    public SkinType SkinType { get; private set; } = SkinType.NONE;

    /// <summary>Distinguishes areas of the same type in different rooms or buildings, for example "room2".</summary>
    public string ExtraPlacementInfo { get; private set; } = "";

    public SkinSubType selectedTabId { get; private set; } = SkinSubType.NONE;

    /// <summary>The id of the skin that is shown now, applied or only previewed. null for the basic look.</summary>
    public string? previewSkinId { get; private set; }

    public bool doingFade { get; private set; }

    static SettingsSkinsData SkinSettings => GameData.Get<SettingsSkinsScriptable>().Data;

    public static PlayerSkinsData GetRuntimeSkinData() => GameData.Get<RuntimePlayerSkinsScriptable>().Data;

    public string GetPlacement() => RuntimePlayerSkinsScriptable.GetPlacement(SkinType, selectedTabId, ExtraPlacementInfo);

    public SkinSubType GetSubType() => selectedTabId;

    /// <summary>Returns the skin that is applied to the area of the selected tab; null for the basic look.</summary>
    public SkinData? GetSkinData() => GetRuntimeSkinData().GetSkinByPlacement(SkinType, GetPlacement());

    public static bool IsSkinUnlocked(string? skinId) => skinId is null || GetRuntimeSkinData().GetUnlockedSkinById(skinId) is not null;

    List<SkinSubType> AvailableAreas => [.. SkinSettings.GetSkinsByType(SkinType, GetRuntimeSkinData()).Select(static skin => skin.subType).Distinct()];

    protected override void OnCreated() => StringTables.TextsChanged += OnLanguageChanged;

    protected override void OnDestroyed() => StringTables.TextsChanged -= OnLanguageChanged;

    // --- opening and closing

    /// <summary>Prepares the menu for one building, gallery room or city.</summary>
    public async Task Initialize(SkinType skinType, bool checkTutorial, string extraPlacementInfo)
    {
        SkinType = skinType;
        ExtraPlacementInfo = extraPlacementInfo;
        selectedTabId = SkinSubType.NONE;
        if (scrollView is null)
            return;

        tabs.ForEach(static tab => tab.Object.ReturnToPool());
        tabs.Clear();
        foreach (var subType in AvailableAreas)
        {
            var tab = SkinTab.TabTemplate.Take(tabsParent);
            tab.Initialize(this, subType);
            tabs.Add(tab);
        }

        tabsParent.SetActive(tabs.Count > 1);
        await HelperCore.WaitAtLeastOneFrame();
        if (IsDestroyed || SkinType != skinType || ExtraPlacementInfo != extraPlacementInfo)
            return;

        await GoToFirstTab();
        if (checkTutorial)
            ShowHelpOnce();
    }

    async Task GoToFirstTab()
    {
        if (AvailableAreas is [var firstArea, ..])
            await GoToTab(firstArea, goFirstTab: true);
    }

    public async Task Open()
    {
        await GoToFirstTab();
        OnOpen.Invoke();
        ShowHelpOnce();
    }

    void ShowHelpOnce()
    {
        var key = string.Format(FIRST_TIME_TYPE_SKINS_FORMAT, howToPlayType);
        if (PlayerPrefs.GetString(key).Length > 0)
            return;

        Send(new TriggerOpenPopup(DecorationPageNames.GetSkinHelpPageName(howToPlayType)));
        PlayerPrefs.SetString(key, key);
    }

    public void Close()
    {
        if (selectedTabId == SkinSubType.NONE)
            return;

        HideBuyButton();
        UndoLastPreviewIfNotUnlocked();
        SendServerAppliedSkin().Forget();
        SetSeenCellsNotification();
        OnClose.Invoke();
        selectedTabId = SkinSubType.NONE;
    }

    /// <summary>Ends the preview and sends the applied skin to the server, because the page is now created anew without being closed.</summary>
    void OnLanguageChanged()
    {
        UndoLastPreviewIfNotUnlocked();
        SendServerAppliedSkin(hasLoading: false).Forget();
    }

    // --- tabs

    public Task GoToTab(SkinSubType subType, bool goFirstTab)
    {
        if (subType == selectedTabId || scrollView is null)
            return Task.CompletedTask;

        HideBuyButton();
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
        var placement = GetPlacement();
        List<SkinItemData> items = [CreateItem(null)];
        items.AddRange(SkinSettings.GetSkinsByType(SkinType, GetRuntimeSkinData())
            .Where(skin => skin.subType == selectedTabId).Select(skin => CreateItem(skin.id)));
        scrollView!.UpdateData(items);
        cells = scrollView.GetCellViews();

        SkinItemData CreateItem(string? id) => new()
        {
            skinsMenu = this,
            skinType = SkinType,
            skinPlacement = placement,
            skinId = id,
            defaultIcon = id is null ? Icons.GetPortrait(GetBasicLookPictureName(SkinType, selectedTabId)) : null,
        };
    }

    static string GetBasicLookPictureName(SkinType type, SkinSubType area) => type switch
    {
        SkinType.CITY => "town_view",
        SkinType.GALLERY => "gallery",
        SkinType.INTERN_GALLERY => $"skin_gallery-{area}-basic".ToLowerInvariant(),
        _ => $"{type}-{area}".ToLowerInvariant(),
    };

    // --- previewing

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
        HideBuyButton();
        if (IsSkinUnlocked(skinId))
        {
            ApplySkin();
            StopRoutine(sendRoutine);
            // informs the server after some seconds, even if the menu is still open, because the player may quit the game without closing the menu
            sendRoutine = CallLater(SendDelaySeconds, () => SendServerAppliedSkin(hasLoading: false).Forget());
        }
        else if (previewSkinCell is { hasRequirements: true, settingsSkinData: { } skin })
        {
            buyButtonGroup.SetActive(true);
            ShowBalance(previewSkinCell.FindPrice()?.currencySubType);
            buyButton.SetProduct(skin.gameProductId, () => OnSelectedSkinBought(skin).Forget(), VIRTUAL_TRANSACTION_EXTRA_INFO,
                StringTables.Get(TextTables.Common, LOCALIZATION_BUY_KEY));
        }
    }

    void HideBuyButton()
    {
        buyButtonGroup.SetActive(false);
        ShowBalance(null);
    }

    /// <summary>Applies the previewed skin in the client's copy of the player's data. The server is informed later.</summary>
    void ApplySkin()
    {
        ApplyInClient(SkinType, GetPlacement(), previewSkinId);
        cells.ForEach(static cell => cell.FillView(fillIcon: false));
    }

    static void ApplyInClient(SkinType type, string placement, string? skinId)
    {
        var skins = GetRuntimeSkinData();
        while (skins.GetSkinByPlacement(type, placement) is { } appliedSkin && appliedSkin.skinConfigId != skinId)
            skins.RemoveLocalSkin(type, placement, appliedSkin.skinConfigId);
        if (skinId is not null)
            skins.ApplyLocalSkin(type, placement, skinId);
    }

    async Task OnSelectedSkinBought(SettingsSkinData skin)
    {
        HideBuyButton();
        Send(new OnSkinBought(skin));

        // doesn't apply the bought skin if the player has selected another one meanwhile
        if (previewSkinId != skin.id)
            return;

        ApplySkin();
        await SendServerAppliedSkin();
    }

    /// <summary>Tells the server which skin the player has applied in the selected tab, unless the server already knows it.</summary>
    async Task SendServerAppliedSkin(bool hasLoading = true)
    {
        if (selectedTabId == SkinSubType.NONE)
            return;

        var type = SkinType;
        var area = selectedTabId;
        var placement = GetPlacement();
        var appliedSkin = GetSkinData()?.skinConfigId;
        var storedSkin = serverAppliedSkins.GetValueOrDefault(placement);
        if (appliedSkin == storedSkin)
            return;

        serverAppliedSkins[placement] = appliedSkin;
        var status = GameData.PlayerStatus;
        try
        {
            if (appliedSkin is null)
                await PlayerSkinsRequests.PostPlayerRemoveSkin(storedSkin!, placement, saveForLater: false, hasLoading);
            else
                await PlayerSkinsRequests.PostPlayerApplySkin(appliedSkin, placement, hasLoading);
        }
        catch (OperationCanceledException)
        {
            serverAppliedSkins[placement] = storedSkin;
            if (World.IsRunning)
                RestoreAfterRefusal(type, area, placement, appliedSkin, storedSkin);
            throw;
        }

        status.ResetTemporaryCollectedNW();

        // applies the player's latest choice again, because the server's response has replaced the client's record
        if (!IsDestroyed && selectedTabId != SkinSubType.NONE && IsSkinUnlocked(previewSkinId))
            ApplyInClient(SkinType, GetPlacement(), previewSkinId);
    }

    /// <summary>Shows the previous skin again after the server has refused a new one, unless the player has applied yet another skin since.</summary>
    void RestoreAfterRefusal(SkinType type, SkinSubType area, string placement, string? refusedSkin, string? storedSkin)
    {
        if (GetRuntimeSkinData().GetSkinByPlacement(type, placement)?.skinConfigId != refusedSkin)
            return;

        ApplyInClient(type, placement, storedSkin);

        // stops if the menu belongs to another room by now
        if (IsDestroyed || placement != RuntimePlayerSkinsScriptable.GetPlacement(SkinType, area, ExtraPlacementInfo))
            return;

        if (area != selectedTabId)
            OnPreview.Invoke((SkinType, area, storedSkin));
        else if (previewSkinId == refusedSkin)
            PreviewSkin(storedSkin);
    }

    void UndoLastPreviewIfNotUnlocked()
    {
        if (previewSkinCell.NullIfDestroyed() is not { } previewCell || IsSkinUnlocked(previewSkinId))
            return;

        previewCell.SetPreviewing(false);
        previewSkinId = GetSkinData()?.skinConfigId;
        previewSkinCell = null;
        OnPreview.Invoke((SkinType, selectedTabId, previewSkinId));
    }

    // --- badges of new skins

    void SetSeenCellsNotification()
    {
        foreach (var cell in cells)
            if (!cell.IsDestroyed && cell.IsActiveNotification)
            {
                NotificationHelper.MarkAsSeen(cell.skinId!, ADVISE_NEW_SKIN_ITEM_KEY);
                cell.SetNotifyObj(false);
            }
    }

    public void UpdateCategoryNotification() => tabs.ForEach(UpdateNotification);

    public void UpdateSpecificTab(SkinSubType subType) => tabs.FindAll(tab => tab.subType == subType).ForEach(UpdateNotification);

    void UpdateNotification(SkinTab tab) => tab.ShowNotify(NotificationHelper.CheckNotifySkinCategory(SkinType, tab.subType, requirementsType));

    public int GetAmountNotices() => cells.Count(static cell => cell.IsActiveNotification);

    public bool IsNotificationActive() => GetAmountNotices() > 0;

    // --- the loading screen that hides a change

    /// <summary>Runs an action that changes a skin. If <see cref="doFade"/> is true, a loading screen covers the city first.</summary>
    public void ShowLoadingFade(Action change)
    {
        if (!doFade)
        {
            change();
            return;
        }

        HelperCore.StartLoading(LoadingScreenType.FADE_CONSTRUCTION);
        doingFade = true;

        // the world runs this routine, so that the skin still changes if the menu closes meanwhile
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
