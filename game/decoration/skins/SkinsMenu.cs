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

    /// <summary>The types of requirements of skins that the player can't buy, for example because they belong to a season pass.</summary>
    public static RequirementsType[] NotForSaleRequirements => requirementsType;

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
    public float timeStartFade = 0.5f;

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

    /// <summary>True while a loading screen covers the city, because a skin is being changed.</summary>
    public bool IsCityCovered { get => doingFade; private set => doingFade = value; }

    bool NeedsLoadingScreen => doFade;

    static SettingsSkinsData SkinSettings => GameData.Get<SettingsSkinsScriptable>().Data;

    public static PlayerSkinsData GetRuntimeSkinData() => GameData.Get<RuntimePlayerSkinsScriptable>().Data;

    public string GetPlacement() => RuntimePlayerSkinsScriptable.GetPlacement(SkinType, selectedTabId, ExtraPlacementInfo);

    public SkinSubType GetSubType() => selectedTabId;

    /// <summary>Returns the skin that is applied to the area of the selected tab; null for the basic look.</summary>
    public SkinData? GetSkinData() => GetRuntimeSkinData().GetSkinByPlacement(SkinType, GetPlacement());

    /// <summary>The id of the skin that is applied to the area of the selected tab; null for the basic look.</summary>
    string? AppliedSkinId => GetSkinData()?.skinConfigId;

    public static bool IsSkinUnlocked(string? skinId) => skinId is null || GetRuntimeSkinData().GetUnlockedSkinById(skinId) is not null;

    /// <summary>The areas that have at least one skin, in the order of the settings.</summary>
    List<SkinSubType> AvailableAreas
    {
        get
        {
            var skins = SkinSettings.GetSkinsByType(SkinType, GetRuntimeSkinData());
            return [.. skins.Select(static skin => skin.subType).Distinct()];
        }
    }

    /// <summary>Returns the key of the device's preference that says whether the player has seen the help popup of a skin menu.</summary>
    /// <param name="menuName">The kind of menu, as in <see cref="howToPlayType"/>.</param>
    public static string GetHelpSeenKey(string menuName) => string.Format(FIRST_TIME_TYPE_SKINS_FORMAT, menuName);

    protected override void OnCreated() => StringTables.TextsChanged += OnLanguageChanged;

    protected override void OnDestroyed() => StringTables.TextsChanged -= OnLanguageChanged;

    // --- opening and closing

    /// <summary>Prepares the menu for one building, gallery room or city, and opens the first tab.</summary>
    /// <param name="checkTutorial">True to open the help popup at the first visit.</param>
    /// <param name="extraPlacementInfo">The id of the building, or the name of the room. Empty for the city.</param>
    public async Task Initialize(SkinType skinType, bool checkTutorial, string extraPlacementInfo)
    {
        SkinType = skinType;
        ExtraPlacementInfo = extraPlacementInfo;
        selectedTabId = SkinSubType.NONE;
        if (scrollView is null)
            return;

        CreateTabs();
        await HelperCore.WaitAtLeastOneFrame();

        // the menu may have been prepared for another building or room meanwhile
        var isForSamePlace = SkinType == skinType && ExtraPlacementInfo == extraPlacementInfo;
        if (IsDestroyed || !isForSamePlace)
            return;

        await GoToFirstTab();
        if (checkTutorial)
            ShowHelpOnce();
    }

    /// <summary>Creates a tab for each area. A single tab isn't shown.</summary>
    void CreateTabs()
    {
        tabs.ForEach(static tab => tab.Object.ReturnToPool());
        tabs.Clear();
        foreach (var area in AvailableAreas)
        {
            var tab = SkinTab.TabTemplate.Take(tabsParent);
            tab.Initialize(this, area);
            tabs.Add(tab);
        }

        tabsParent.SetActive(tabs.Count > 1);
    }

    async Task GoToFirstTab()
    {
        var areas = AvailableAreas;
        if (areas.Count > 0)
            await GoToTab(areas[0], goFirstTab: true);
    }

    /// <summary>Opens a menu that is already prepared.</summary>
    public async Task Open()
    {
        await GoToFirstTab();
        OnOpen.Invoke();
        ShowHelpOnce();
    }

    /// <summary>Opens the help popup if the player hasn't seen it on this device.</summary>
    void ShowHelpOnce()
    {
        var key = GetHelpSeenKey(howToPlayType);
        var isSeen = PlayerPrefs.GetString(key).Length > 0;
        if (isSeen)
            return;

        Send(new TriggerOpenPopup(DecorationPageNames.GetSkinHelpPageName(howToPlayType)));

        // any text means that the popup was seen
        PlayerPrefs.SetString(key, key);
    }

    /// <summary>Ends the preview, and sends the applied skin to the server. Does nothing if the menu is already closed.</summary>
    public void Close()
    {
        var isOpen = selectedTabId != SkinSubType.NONE;
        if (!isOpen)
            return;

        HideBuyButton();
        UndoLastPreviewIfNotUnlocked();
        LeaveSelectedTab();
        OnClose.Invoke();

        // the menu counts as closed from now on
        selectedTabId = SkinSubType.NONE;
    }

    /// <summary>Sends the skin that is applied on the selected tab to the server, and marks all skins of this tab as seen.</summary>
    void LeaveSelectedTab()
    {
        SendServerAppliedSkin().Forget();
        SetSeenCellsNotification();
    }

    /// <summary>Ends the preview and sends the applied skin to the server, because the page is now created anew without being closed.</summary>
    void OnLanguageChanged()
    {
        UndoLastPreviewIfNotUnlocked();
        SendServerAppliedSkin(hasLoading: false).Forget();
    }

    // --- tabs

    /// <summary>Selects a tab immediately, unless it is already selected. The returned task is always completed.</summary>
    /// <param name="goFirstTab">True if the menu opens with this tab, false if the player changes the tab.</param>
    public Task GoToTab(SkinSubType subType, bool goFirstTab)
    {
        var isAlreadySelected = subType == selectedTabId;
        if (!isAlreadySelected && scrollView is not null)
            SelectTab(subType, isMenuOpening: goFirstTab);
        return Task.CompletedTask;
    }

    /// <summary>Ends the preview on the previous tab, and shows the skins for another area.</summary>
    void SelectTab(SkinSubType area, bool isMenuOpening)
    {
        HideBuyButton();
        UndoLastPreviewIfNotUnlocked();
        if (!isMenuOpening)
            LeaveSelectedTab();

        MarkSelectedTab(area);
        ShowSkinsOfSelectedTab();
        OnTabChanged.Invoke((SkinType, area));
        UpdateCategoryNotification();
    }

    /// <summary>Fills the list for the selected tab. At first, the applied skin is marked there.</summary>
    void ShowSkinsOfSelectedTab()
    {
        // remembers which skin the server has stored, because only changes are sent to it
        serverAppliedSkins.TryAdd(GetPlacement(), AppliedSkinId);

        previewSkinId = AppliedSkinId;
        UpdateCells();
        previewSkinCell = cells.Find(cell => cell.skinId == previewSkinId);
    }

    void MarkSelectedTab(SkinSubType area)
    {
        selectedTabId = area;
        tabs.ForEach(tab => tab.SetSelected(area));
        var selectedTab = tabs.Find(tab => tab.subType == area);
        if (selectedTab is not null)
            tabTitle?.Content = selectedTab.GetTitleText();
    }

    /// <summary>Fills the list with the skins for the selected area. The basic look comes first.</summary>
    public void UpdateCells()
    {
        List<SkinItemData> items = [CreateItem(skinId: null)];
        foreach (var skin in SkinSettings.GetSkinsByType(SkinType, GetRuntimeSkinData()))
            if (skin.subType == selectedTabId)
                items.Add(CreateItem(skin.id));

        scrollView!.UpdateData(items);
        cells = scrollView.GetCellViews();
    }

    /// <summary>Creates the list entry for a skin, or for the basic look if there is no id.</summary>
    SkinItemData CreateItem(string? skinId) => new()
    {
        skinsMenu = this,
        skinType = SkinType,
        skinPlacement = GetPlacement(),
        skinId = skinId,
        defaultIcon = skinId is null ? Icons.GetModelPicture(GetBasicLookPictureName(SkinType, selectedTabId)) : null,
    };

    static string GetBasicLookPictureName(SkinType type, SkinSubType area) => type switch
    {
        SkinType.CITY => "town_view",
        SkinType.GALLERY => "gallery",
        SkinType.INTERN_GALLERY => $"skin_gallery-{area}-basic".ToLowerInvariant(),
        _ => $"{type}-{area}".ToLowerInvariant(),
    };

    // --- previewing

    /// <summary>Shows a skin in the selected area. If the player owns the skin, it is applied at once, otherwise it can be bought.</summary>
    /// <param name="skinId">The id of the skin; null for the basic look.</param>
    public void PreviewSkin(string? skinId)
    {
        var isAlreadyShown = skinId == previewSkinId;
        var isBuyingPreviousSkin = buyButton.IsBuying;
        if (isAlreadyShown || isBuyingPreviousSkin)
            return;

        previewSkinId = skinId;
        MarkPreviewedCell(skinId);
        OnPreview.Invoke((SkinType, selectedTabId, skinId));

        HideBuyButton();
        if (IsSkinUnlocked(skinId))
        {
            ApplyPreviewedSkin();
            SendAppliedSkinLater();
        }
        else
            ShowBuyButtonUnlessLocked();
    }

    /// <summary>Marks the list's cell for the previewed skin, and removes the mark from all others.</summary>
    void MarkPreviewedCell(string? skinId)
    {
        cells = scrollView!.GetCellViews();
        foreach (var cell in cells)
        {
            var isPreviewed = cell.skinId == skinId;
            cell.SetPreviewing(isPreviewed);
            if (isPreviewed)
                previewSkinCell = cell;
        }
    }

    /// <summary>Informs the server after some seconds, even if the menu is still open, because the player may quit the game without closing it.</summary>
    void SendAppliedSkinLater()
    {
        StopRoutine(sendRoutine);
        sendRoutine = CallLater(SendDelaySeconds, () => SendServerAppliedSkin(hasLoading: false).Forget());
    }

    /// <summary>Shows the button that buys the previewed skin, if the player meets the requirements for this skin.</summary>
    void ShowBuyButtonUnlessLocked()
    {
        var skin = previewSkinCell?.settingsSkinData;
        if (previewSkinCell is null || skin is null || previewSkinCell.IsLocked)
            return;

        buyButtonGroup.SetActive(true);
        ShowBalance(previewSkinCell.FindPrice()?.currencySubType);
        FillBuyButton(skin);
    }

    void FillBuyButton(SettingsSkinData skin)
    {
        const string purposeForAnalytics = VIRTUAL_TRANSACTION_EXTRA_INFO;
        var label = StringTables.Get(TextTables.Common, LOCALIZATION_BUY_KEY);
        buyButton.SetProduct(skin.gameProductId, onBuySuccessCallback: ApplyBoughtSkin, extraInfo: purposeForAnalytics, textButton: label);

        void ApplyBoughtSkin() => OnSelectedSkinBought(skin).Forget();
    }

    void HideBuyButton()
    {
        buyButtonGroup.SetActive(false);
        ShowBalance(currency: null);
    }

    void ApplyPreviewedSkin() => ApplySkin();

    /// <summary>Applies the previewed skin in the client's copy of the player's data. The server is informed later.</summary>
    void ApplySkin()
    {
        ApplyInClient(SkinType, GetPlacement(), previewSkinId);
        cells.ForEach(static cell => cell.FillView(fillIcon: false));
    }

    /// <summary>Replaces the skin of an area in the client's copy of the player's data. Null removes it.</summary>
    static void ApplyInClient(SkinType type, string placement, string? skinId)
    {
        var skins = GetRuntimeSkinData();

        // the record can hold several skins for one area, but only the first one is visible
        while (skins.GetSkinByPlacement(type, placement) is { } visibleSkin && visibleSkin.skinConfigId != skinId)
            skins.RemoveLocalSkin(type, placement, visibleSkin.skinConfigId);

        if (skinId is not null)
            skins.ApplyLocalSkin(type, placement, skinId);
    }

    /// <summary>Applies a skin that the player has just bought, unless the player has selected another one meanwhile.</summary>
    async Task OnSelectedSkinBought(SettingsSkinData skin)
    {
        HideBuyButton();
        Send(new OnSkinBought(skin));
        var isStillSelected = previewSkinId == skin.id;
        if (!isStillSelected)
            return;

        ApplyPreviewedSkin();
        await SendServerAppliedSkin();
    }

    /// <summary>Tells the server which skin the player has applied in the selected tab, unless the server already knows it.</summary>
    async Task SendServerAppliedSkin(bool hasLoading = true)
    {
        if (selectedTabId == SkinSubType.NONE)
            return;

        var placement = GetPlacement();
        var newSkin = AppliedSkinId;
        var skinOnServer = serverAppliedSkins.GetValueOrDefault(placement);
        if (newSkin == skinOnServer)
            return;

        await ReplaceSkinOnServer(skinOnServer, newSkin, placement, hasLoading);
        ApplyChoiceMadeMeanwhile();
    }

    /// <summary>Stores a new skin on the server. If the server refuses it, applies the old one again, and throws an exception.</summary>
    async Task ReplaceSkinOnServer(string? oldSkin, string? newSkin, string placement, bool hasLoading)
    {
        // the player may select another tab or room while the request is running
        var type = SkinType;
        var area = selectedTabId;

        serverAppliedSkins[placement] = newSkin;
        try
        {
            await PostSkinChange(oldSkin, newSkin, placement, hasLoading);
        }
        catch (OperationCanceledException)
        {
            // the server has refused the skin, or the game is closing
            serverAppliedSkins[placement] = oldSkin;
            if (World.IsRunning)
                RestoreAfterRefusal(type, area, placement, refusedSkin: newSkin, previousSkin: oldSkin);
            throw;
        }
    }

    /// <summary>Asks the server to replace a skin by a new one. If the new one is null, the server only removes the old one.</summary>
    static async Task PostSkinChange(string? oldSkin, string? newSkin, string placement, bool hasLoading)
    {
        if (newSkin is null)
            await PlayerSkinsRequests.PostPlayerRemoveSkin(oldSkin!, placement, saveForLater: false, hasLoading);
        else
            await PlayerSkinsRequests.PostPlayerApplySkin(newSkin, placement, hasLoading);

        // removes the net worth that the client has added without the server's confirmation
        GameData.PlayerStatus.ResetTemporaryCollectedNW();
    }

    /// <summary>
    /// Applies the skin that the player has chosen during a request. The server's response has replaced the client's record, and doesn't contain this choice.
    /// </summary>
    void ApplyChoiceMadeMeanwhile()
    {
        var isOpen = !IsDestroyed && selectedTabId != SkinSubType.NONE;
        if (isOpen && IsSkinUnlocked(previewSkinId))
            ApplyInClient(SkinType, GetPlacement(), previewSkinId);
    }

    /// <summary>Applies the previous skin again after the server has refused a new one.</summary>
    void RestoreAfterRefusal(SkinType type, SkinSubType area, string placement, string? refusedSkin, string? previousSkin)
    {
        var appliedSkin = GetRuntimeSkinData().GetSkinByPlacement(type, placement)?.skinConfigId;
        var hasPlayerChosenAnotherSkin = appliedSkin != refusedSkin;
        if (hasPlayerChosenAnotherSkin)
            return;

        ApplyInClient(type, placement, previousSkin);

        // the menu may belong to another room by now
        var isMenuForSameRoom = placement == RuntimePlayerSkinsScriptable.GetPlacement(SkinType, area, ExtraPlacementInfo);
        if (!IsDestroyed && isMenuForSameRoom)
            HideRefusedSkin(area, refusedSkin, previousSkin);
    }

    /// <summary>Shows the previous skin in the place of a refused one.</summary>
    void HideRefusedSkin(SkinSubType area, string? refusedSkin, string? previousSkin)
    {
        var isTabOpen = area == selectedTabId;
        if (!isTabOpen)
            OnPreview.Invoke((SkinType, area, previousSkin));
        else if (previewSkinId == refusedSkin)
            PreviewSkin(previousSkin);
    }

    /// <summary>Shows the applied skin again if the player doesn't own the previewed one.</summary>
    void UndoLastPreviewIfNotUnlocked()
    {
        var previewCell = previewSkinCell.NullIfDestroyed();
        var isOwned = IsSkinUnlocked(previewSkinId);
        if (previewCell is null || isOwned)
            return;

        previewCell.SetPreviewing(false);
        previewSkinCell = null;
        previewSkinId = AppliedSkinId;
        OnPreview.Invoke((SkinType, selectedTabId, previewSkinId));
    }

    // --- badges of new skins

    /// <summary>Marks all skins on this tab as seen, and removes their badges.</summary>
    void SetSeenCellsNotification()
    {
        foreach (var cell in cells)
        {
            var isNewSkin = !cell.IsDestroyed && cell.HasNewBadge;
            if (!isNewSkin)
                continue;

            NotificationHelper.MarkAsSeen(cell.skinId!, ADVISE_NEW_SKIN_ITEM_KEY);
            cell.ShowNewBadge(false);
        }
    }

    /// <summary>Updates the badges of all tabs.</summary>
    public void UpdateCategoryNotification() => tabs.ForEach(UpdateNotification);

    public void UpdateSpecificTab(SkinSubType subType) => tabs.FindAll(tab => tab.subType == subType).ForEach(UpdateNotification);

    void UpdateNotification(SkinTab tab)
    {
        var hasNewSkin = NotificationHelper.CheckNotifySkinCategory(SkinType, tab.subType, ignoredRequirements: NotForSaleRequirements);
        tab.ShowNotify(hasNewSkin);
    }

    /// <summary>Returns the number of new skins on the selected tab.</summary>
    public int GetAmountNotices() => cells.Count(static cell => cell.HasNewBadge);

    public bool IsNotificationActive() => GetAmountNotices() > 0;

    // --- the loading screen that hides a change

    /// <summary>Runs an action that changes a skin. The action must call <see cref="HideLoadingFade"/> when the new skin is visible.</summary>
    public void ChangeSkin(Action change) => ShowLoadingFade(change);

    /// <summary>Runs an action that changes a skin. If the skin belongs to the whole city, a loading screen covers the city before.</summary>
    public void ShowLoadingFade(Action change)
    {
        if (!NeedsLoadingScreen)
        {
            change();
            return;
        }

        HelperCore.StartLoading(LoadingScreenType.FADE_CONSTRUCTION);
        IsCityCovered = true;

        // the world runs this routine, so that the skin still changes if the menu closes meanwhile
        World.Routines.Start(ChangeWhenCovered(change));
    }

    IEnumerator ChangeWhenCovered(Action change)
    {
        yield return new WaitSeconds(timeStartFade);
        change();
    }

    public void HideLoadingFade()
    {
        if (!NeedsLoadingScreen)
            return;

        HelperCore.FinishLoading(LoadingScreenType.FADE_CONSTRUCTION);
        IsCityCovered = false;
    }
}
