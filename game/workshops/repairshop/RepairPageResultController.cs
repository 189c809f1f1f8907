namespace Vantor.RepairShop;

/// <summary>The page with the result of a repair. The player can collect the item, pay to keep a broken item, or throw it away.</summary>
public partial class RepairPageResultController : Component
{
    public const string ThrowAwayPopupName = "IN_REPAIRSHOP_THROW_AWAY";

    const string repairSuccessDialogLocaleKey = "dialog_zezudi_broken_item", collectButtonLocaleKey = "collect_item",
        repairFailDialogLocaleKey = "dialog_zezudi_normal_item", removeButtonLocaleKey = "remove_item", SAVE_ITEM_KEY = "save_item";

    public UIPage page = null!;
    public RepairShopController repairShopController = null!;
    public UIItemCard itemCard = null!;
    public ButtonUI collectItemButton = null!;

    /// <summary>The button that throws away an item whose repair has failed. It asks for a confirmation.</summary>
    public ButtonUI removeItemButton = null!;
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

    public void Init() => slotData = GameData.Get<RuntimeRepairShopScriptable>().Data.slotSelected;

    public void OpenView() => page.DoPageOpen();

    RepairShopSlotState State => slotData?.GetSlotState(GameTimeController.GetServerCurrentTime()) ?? RepairShopSlotState.EMPTY;

    void OnEnterPage()
    {
        if (State is not (RepairShopSlotState.SUCCESS or RepairShopSlotState.FAILED) || slotData?.item is not { } item)
            return;

        var isSuccess = State == RepairShopSlotState.SUCCESS;
        Send(new TriggerAudio(isSuccess ? successSound : failSound));
        foreach (var (part, isShown) in ((SceneObject, bool)[])[(normalBackgroundGlow, isSuccess),
            (normalTxt, isSuccess), (brokenBackgroundGlow, !isSuccess), (brokenTxt, !isSuccess)])
            part.SetActive(isShown);
        itemCard.Fill(item).Forget();
        itemCard.txtPrice!.Object.SetActive(isSuccess);
        balloonText.Content = GetText(isSuccess ? repairSuccessDialogLocaleKey : repairFailDialogLocaleKey);
        speaker.FillCharacter(CharacterType.EDGAR, isSuccess ? ExpressionType.HAPPY : ExpressionType.SAD).Forget();
        collectItemButton.Object.SetActive(isSuccess);
        removeItemButton.Object.SetActive(!isSuccess);
        costRepairItemButton.Object.SetActive(!isSuccess);
        if (isSuccess)
            return;

        costRepairItemButton.CanBuy = repairShopController.CanCollectItem;
        costRepairItemButton.FillCheckCostButton(() => CollectItem(true).Forget(), GetText(SAVE_ITEM_KEY),
            Currencies.CreateCost(CurrencyType.HC, GameData.Get<SettingsRepairShopScriptable>().Data.taxToCollect));
    }

    /// <summary>The name of the repaired item. The question whether to throw it away contains this name.</summary>
    public string ItemName => slotData?.item?.GetItemName() ?? "";

    static string GetText(string key) => StringTables.Get(TextTables.RepairShop, key);

    /// <param name="payToCollect">True to pay for an item whose repair has failed, so that the player can keep it.</param>
    public async Task CollectItem(bool payToCollect)
    {
        if ((State == RepairShopSlotState.SUCCESS || payToCollect) && !repairShopController.CanCollectItem())
        {
            Close();
            InventoryFullPopup.Open();
        }
        else if (await repairShopController.CollectItem(slotData!.slotNumber, payToCollect))
            Close();
    }

    void Close()
    {
        page.DoPageClose();
        repairShopController.ShowMachineRow();
    }
}
