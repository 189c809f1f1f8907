namespace Vantor.UI;

/// <summary>The controls of one press in the scrapyard. The player collects the materials from the press, one kind after the other.</summary>
public class SlotDismantleItem : WorkshopSlotController
{
    public static readonly OneTimeFreeOperation FreeHurryUpInTutorial = new(TutorialStageType.Dismantle,
        TutorialFreeChargeType.DismantleItemHurryUp, EndpointType.PostDismantleItemHurryUp);

    public DismantleBuildingMenu dismantleBuildingMenu = null!;
    public DismantleMaterialRewardComponent[] dismantleMaterialRewardComponents = [];

    DismantleItemSlot? PressSlot => dismantleBuildingMenu.PressData.GetSlot(slotNumber);

    protected override WorkshopSlotData? SlotData => PressSlot;

    protected override GameFeature Feature => GameFeature.DISMANTLE;

    protected override OneTimeFreeOperation FreeHurryUp => FreeHurryUpInTutorial;

    protected override TimeSpan GetTotalWorkTime(WorkshopSlotData slot)
    {
        var endTime = slot.endTime!.Value;
        var startTime = PressSlot!.startTime ?? endTime;
        return endTime - startTime;
    }

    protected override async Task<bool> ValidateSlot(SlotDropItem slot, ItemCell droppedItem) =>
        droppedItem.runtimeItemData is { } item && await TryPutIntoPress(item);

    /// <summary>Puts an item into the press. Returns false if the player wants to keep the item after all, or if the server refuses it.</summary>
    async Task<bool> TryPutIntoPress(RuntimeItemData item)
    {
        var isConfirmed = await dismantleBuildingMenu.confirmationPopup.ConfirmDismantling(item, GetMaterialsText(item));
        if (!isConfirmed)
            return false;

        var isAdded = await dismantleBuildingMenu.AddItem(slotNumber, item);
        if (isAdded)
            ShowStartedWork();
        return isAdded;
    }

    void ShowStartedWork()
    {
        UpdateSlotState();
        var isFirstItemOfTutorial = FreeHurryUp.IsAvailable;
        if (!isFirstItemOfTutorial)
            return;

        // the player needn't wait for this item. The press finishes it as soon as it has arrived, so the remaining time isn't shown
        HideWorkControls(ScrapPressMachine.BeltSeconds + 1);
        CallLater(ScrapPressMachine.BeltSeconds, FinishTutorialItem);
    }

    /// <summary>Returns a text with the number of materials that the player gets for the item.</summary>
    static string GetMaterialsText(RuntimeItemData item)
    {
        var materialAmount = GameData.ScrapyardSettings.itemTab.GetMaterialsByItemData(item);
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Dismantling, "scrap_materials"), materialAmount);
    }

    protected override Task<bool> RequestHurryUp(bool paysWithGems, bool paysWithAd) =>
        dismantleBuildingMenu.HurryUp(slotNumber, paysWithAd, adWatchButton.GetAdLocation());

    protected override void TimeIsUp()
    {
        base.TimeIsUp();
        Send(new OnItemTimeSlotIsOver(slotNumber));
    }

    /// <summary>Shows a button for each kind of material in the finished press, instead of the button that opens a result.</summary>
    protected override void ShowReadyButton(bool isReady)
    {
        readyButton.Object.SetActive(false);

        // the materials already rise in the crate before the player can collect them
        var rewards = machine.State == WorkshopMachineState.Finished ? PressSlot?.rewards ?? [] : [];
        foreach (var materialButton in dismantleMaterialRewardComponents)
            materialButton.SetRewardValue(isReady ? FindReward(materialButton.materialType) : null);

        var press = (ScrapPressMachine)machine;
        press.ShowMaterialsInCrate(
            toolAmount: FindReward(CurrencyType.TOOL)?.amount ?? 0,
            brickAmount: FindReward(CurrencyType.BRICK)?.amount ?? 0);

        // the result is null if there is no such material, or if the player has already collected it
        RewardMaterialData? FindReward(CurrencyType material) => Array.Find(rewards, reward => reward.materialType == material);
    }

    /// <summary>The button for the material that the player collects with the next tap on the machine.</summary>
    DismantleMaterialRewardComponent? NextReward => Array.Find(dismantleMaterialRewardComponents, static reward => reward.Object.IsActiveSelf);

    public override SceneObject ResultTapTarget => NextReward?.Object ?? base.ResultTapTarget;

    /// <summary>Collects one kind of material from the machine when the player taps it. The next tap collects the next kind.</summary>
    protected override void OpenResult() => NextReward?.CollectMaterial();

    public void DoCollect(CurrencyType materialType)
    {
        Send(new TriggerRewardStartPosition(((ScrapPressMachine)machine).CratePosition));
        dismantleBuildingMenu.CollectMaterial(materialType, slotNumber).Forget();
    }
}

/// <summary>The button that collects one kind of material from a press.</summary>
public class DismantleMaterialRewardComponent : Component
{
    public const float ButtonWidth = 98, ButtonHeight = 54;

    public CurrencyType materialType;
    public ButtonUI collectBt = null!;
    public SlotDismantleItem slotDismantle = null!;

    /// <summary>Builds a button for one kind of material. It is hidden until SetRewardValue shows it with an amount.</summary>
    public static DismantleMaterialRewardComponent Build(SlotDismantleItem slot, CurrencyType material, float x)
    {
        var button = slot.Object.AddActionButton(ButtonStyle.Primary, "", width: ButtonWidth, height: ButtonHeight,
            name: $"collect {material}".ToLowerInvariant());
        const float distanceFromBottom = 22;
        button.PinAt(Anchor.Bottom, size: new(ButtonWidth, ButtonHeight), offset: new(x, distanceFromBottom));
        return button.Object.Add<DismantleMaterialRewardComponent>(component =>
        {
            component.materialType = material;
            component.collectBt = button;
            component.slotDismantle = slot;
            button.SetAction(component.CollectMaterial);
            button.Object.SetActive(false);
        });
    }

    /// <summary>Shows the amount of the material. Null hides the button, because there is nothing to collect.</summary>
    public void SetRewardValue(RewardMaterialData? reward)
    {
        Object.SetActive(reward is not null);
        if (reward is not null)
            collectBt.SetText($"{HelperConvertAndFormat.GetTextIcon(materialType)} {reward.amount}");
    }

    /// <summary>Collects as much of the material as the storage can hold. The rest stays at the press.</summary>
    public void CollectMaterial()
    {
        if (GameData.Wallet.GetAmountEmptySpaceMaterials() > 0)
            slotDismantle.DoCollect(materialType);
        else
            Send(new TriggerOpenPopup(MaterialStorageFullPopup.PageName));
    }
}
