namespace Vantor.RepairShop;

/// <summary>The page with the result of a repair. The player can collect the item, pay to keep a broken item, or throw it away.</summary>
public partial class RepairPageResultController : Component
{
    public const string ThrowAwayPopupName = "IN_REPAIRSHOP_THROW_AWAY";

    // the text key for a successful repair contains "broken_item", and the one for a failed repair "normal_item"
    const string repairSuccessDialogLocaleKey = "dialog_zezudi_broken_item", collectButtonLocaleKey = "collect_item",
        repairFailDialogLocaleKey = "dialog_zezudi_normal_item", removeButtonLocaleKey = "remove_item", SAVE_ITEM_KEY = "save_item";

    public UIPage page = null!;
    public RepairShopController repairShopController = null!;
    public UIItemCard itemCard = null!;
    public ButtonUI collectItemButton = null!;

    /// <summary>The button that throws away an item whose repair has failed. It asks for a confirmation.</summary>
    public ButtonUI removeItemButton = null!;

    /// <summary>The button with which the player pays to keep an item whose repair has failed.</summary>
    public CostButtonUI costRepairItemButton = null!;
    public Text balloonText = null!;
    public UICharacter speaker = null!;

    /// <summary>The background lights for a successful and for a failed repair.</summary>
    public SceneObject normalBackgroundGlow = null!, brokenBackgroundGlow = null!;

    /// <summary>The titles for a successful and for a failed repair.</summary>
    public SceneObject normalTxt = null!, brokenTxt = null!;
    public PlayAudioData successSound = new() { audioClip = AudioList.REPAIR_SUCCESS, audioType = AudioType.SFX },
        failSound = new() { audioClip = AudioList.REPAIR_FAILED, audioType = AudioType.SFX };

    RepairShopSlotData? slotData;

    /// <summary>Prepares the page for the slot that the player has selected.</summary>
    public void Init() => slotData = GameData.RepairShop.slotSelected;

    public void OpenView() => page.DoPageOpen();

    RepairShopSlotState State => slotData?.GetSlotState(GameTimeController.GetServerCurrentTime()) ?? RepairShopSlotState.EMPTY;

    /// <summary>Shows whether the repair has succeeded, and the buttons that are possible then.</summary>
    void OnEnterPage()
    {
        var isSuccess = State == RepairShopSlotState.SUCCESS;
        var isFailure = State == RepairShopSlotState.FAILED;
        var isRepairFinished = isSuccess || isFailure;
        var item = slotData?.item;
        if (!isRepairFinished || item is null)
            return;

        Send(new TriggerAudio(isSuccess ? successSound : failSound));

        ShowBackgroundAndTitle(isSuccess);
        itemCard.Fill(item).Forget();
        itemCard.txtPrice!.Object.SetActive(isSuccess);

        balloonText.Content = GetText(isSuccess ? repairSuccessDialogLocaleKey : repairFailDialogLocaleKey);
        speaker.FillCharacter(CharacterType.EDGAR, isSuccess ? ExpressionType.HAPPY : ExpressionType.SAD).Forget();

        collectItemButton.Object.SetActive(isSuccess);
        removeItemButton.Object.SetActive(isFailure);
        costRepairItemButton.Object.SetActive(isFailure);
        if (isFailure)
            FillKeepButton();
    }

    /// <summary>Shows the background light and the title of one result, and hides those of the other.</summary>
    void ShowBackgroundAndTitle(bool isSuccess)
    {
        normalBackgroundGlow.SetActive(isSuccess);
        normalTxt.SetActive(isSuccess);
        brokenBackgroundGlow.SetActive(!isSuccess);
        brokenTxt.SetActive(!isSuccess);
    }

    /// <summary>Sets up the button with which the player pays gems to keep an item whose repair has failed.</summary>
    void FillKeepButton()
    {
        var cost = Currencies.CreateCost(CurrencyType.HC, GameData.RepairShopSettings.taxToCollect);
        costRepairItemButton.CanBuy = repairShopController.CanCollectItem;
        costRepairItemButton.FillCheckCostButton(() => CollectItem(payToCollect: true).Forget(), GetText(SAVE_ITEM_KEY), cost);
    }

    /// <summary>The name of the repaired item. The question whether to throw it away contains this name.</summary>
    public string ItemName => slotData?.item?.GetItemName() ?? "";

    static string GetText(string key) => StringTables.Get(TextTables.RepairShop, key);

    /// <summary>Takes the item out of the machine. If the repair has failed and the player doesn't pay, the item is thrown away.</summary>
    /// <param name="payToCollect">True to pay for an item whose repair has failed, so that the player can keep it.</param>
    public async Task CollectItem(bool payToCollect)
    {
        var isRepaired = State == RepairShopSlotState.SUCCESS;
        var isKept = isRepaired || payToCollect;
        var hasSpaceInStorage = repairShopController.CanCollectItem();
        if (isKept && !hasSpaceInStorage)
        {
            Close();
            InventoryFullPopup.Open();
            return;
        }

        // the server throws the item away unless it is repaired or paid for
        var isTakenOut = await repairShopController.CollectItem(slotData!.slotNumber, payToCollect);
        if (isTakenOut)
            Close();
    }

    void Close()
    {
        page.DoPageClose();
        repairShopController.ShowMachineRow();
    }
}
