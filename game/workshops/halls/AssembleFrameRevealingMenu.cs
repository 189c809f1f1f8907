namespace Vantor.Assemble;

/// <summary>
/// The sub-page that reveals a finished vehicle. The vehicle drives out of the gate, then a panel compares its price with the prices of its parts.
/// </summary>
public partial class AssembleFrameRevealingMenu : Component
{
    const string LOCALIZATION_CHARACTER_MESSAGE = "assemble_reveal_character_message";

    public AssembleBuildingMenu controller = null!;
    public BaseTransition revealPopup = null!, goldTransition = null!;
    public Text txtItemName = null!, txtRarity = null!, txtNetWorth = null!, txtValueCalculation = null!, txtPercentage = null!, txtFinalSCValue = null!;
    public UIListHolderComponent partsHolder = null!;
    public PlayAudioData revealFinalCar = new() { audioClip = AudioList.ASSEMBLY_REVEAL_FINAL_CAR };

    DialogSettings? revealDialog;
    readonly SingleTaskRunner collectRunner = new();
    bool isRevealing;

    public void FillMenu()
    {
        partsHolder.Clear();
        isRevealing = false;
        revealDialog = null;
        controller.hallRoom.IsAssembling = false;
        controller.hallRoom.SetGateIsOpen(false);
    }

    /// <summary>Asks the player to reveal the vehicle. The question closes while a popup is open, because it would cover the popup.</summary>
    protected override void OnStep()
    {
        if (isRevealing)
            return;

        var isQuestionOpen = revealDialog is not null;
        if (GameData.Pages.HasPopupOpen)
            CloseQuestion();
        else if (!isQuestionOpen)
            AskToReveal();
    }

    /// <summary>Shows a character who asks the player to reveal the vehicle.</summary>
    void AskToReveal()
    {
        var question = StringTables.Get(TextTables.VehicleAssembly, LOCALIZATION_CHARACTER_MESSAGE);
        revealDialog = new DialogSettings(CharacterType.DAREZEDIV, question, CharacterDialogType.LEFT)
            .AddDismissButton(StringTables.Get(TextTables.Common, "reveal"), action: DoReveal);
        Send(new TriggerShowDialog(revealDialog));
    }

    /// <summary>Closes the character's question, unless another character is speaking now.</summary>
    void CloseQuestion()
    {
        if (revealDialog is null)
            return;

        var openDialog = World.Scenes.Find<GenericCharacterDialog>();
        if (openDialog?.dialogSettings == revealDialog)
            openDialog.CloseDialog();
        revealDialog = null;
    }

    /// <summary>Reveals the vehicle. If the storage has no space for it, opens a popup that says so instead.</summary>
    public void DoReveal()
    {
        if (isRevealing || IsDestroyed || !Object.IsActiveInHierarchy)
            return;

        if (GameData.Inventory.HasSpace())
            StartRoutine(AnimateReveal());
        else
            InventoryFullPopup.Open();
    }

    IEnumerator AnimateReveal()
    {
        if (controller.CurrentSlot is not { frame: { } frame } slot)
            yield break;

        isRevealing = true;
        var frameData = frame.Definition.assemblyItemData!;
        yield return ShowFinishedVehicle(frameData, slot.goldenPurchased);

        // there is no vehicle if the player has left the page in the meantime
        if (controller.ShownVehicle is not { } vehicle)
            yield break;

        vehicle.MountAllParts();
        yield return StartRoutine(controller.hallRoom.DriveVehicleOut(vehicle, frameData.id));
        if (vehicle.IsDestroyed)
            yield break;

        Send(new TriggerAudio(revealFinalCar));
        var vehicleId = slot.goldenPurchased ? frameData.goldItemId! : frameData.newItemId;
        FillInfoPopup(slot, frame.Definition, GameData.Items.GetItemById(vehicleId)!.Data);
        ShowRevealPopup(true);
        yield return ShowPartsOneAfterAnother();
    }

    /// <summary>Shows the vehicle in its final colours. A golden vehicle has its own model, which is loaded first.</summary>
    IEnumerator ShowFinishedVehicle(FrameItemData frameData, bool isGolden)
    {
        if (!isGolden)
        {
            controller.ShownVehicle?.ShowAsFinished();
            yield break;
        }

        var loading = controller.SpawnGoldenItem(frameData);
        while (!loading.IsCompleted)
            yield return null;
    }

    IEnumerator ShowPartsOneAfterAnother()
    {
        foreach (var cell in partsHolder.GetList())
        {
            cell.SetActive(true);
            yield return new WaitSeconds(0.1f);
        }
    }

    public void ShowRevealPopup(bool doEnable) => revealPopup.DoTween(doEnable);

    /// <summary>Fills the card that is shown beside the new vehicle.</summary>
    void FillInfoPopup(AssembleSlot slot, ItemData frame, ItemData vehicle)
    {
        var isGolden = slot.goldenPurchased;
        goldTransition.SetState(isGolden);

        txtItemName.Content = vehicle.GetItemName();
        txtItemName.Style = txtItemName.Style with { Colour = isGolden ? Theme.OrangeBottom : Theme.DarkBrown };
        txtRarity.Content = HelperCore.GetLocalizedRarity(vehicle.rarity, firstLetterUppercase: true);
        txtRarity.Tint = HelperConvertAndFormat.GetRarityColor(vehicle.rarity);
        txtNetWorth.Content = HelperConvertAndFormat.FormatNumber(vehicle.networth);

        AddPartCells(slot, frame);

        // compares the price of the parts with the price of the finished vehicle
        var priceOfParts = CalculatePriceOfParts(slot, frame);
        txtValueCalculation.Content = HelperConvertAndFormat.FormatNumber(priceOfParts);
        txtFinalSCValue.Content = HelperConvertAndFormat.FormatNumber(vehicle.price);

        // the parts may have no price
        var gainPercent = priceOfParts == 0 ? 0 : ((float)vehicle.price / priceOfParts - 1) * 100;
        ShowGain(gainPercent);
    }

    /// <summary>Shows by how much the vehicle's price is above or below the price of its parts.</summary>
    void ShowGain(float percent)
    {
        var isLoss = percent < 0;
        var sign = isLoss ? "−" : "+";
        txtPercentage.Content = HelperConvertAndFormat.FormatPercent($"{sign}{HelperConvertAndFormat.FormatNumber(MathF.Abs(percent))}");
        txtPercentage.Style = txtPercentage.Style with { Colour = isLoss ? Theme.Red : Theme.GreenEdge };
    }

    /// <summary>Returns what the vehicle's frame and all its parts cost together.</summary>
    static int CalculatePriceOfParts(AssembleSlot slot, ItemData frame) =>
        frame.price + slot.parts.Sum(static part => part.itemConfig!.Data.price * part.amount);

    /// <summary>Adds a cell for the vehicle's frame, and one for each kind of part.</summary>
    void AddPartCells(AssembleSlot slot, ItemData frame)
    {
        // four cells form two rows of two, other numbers form rows of three
        var cellCount = 1 + slot.parts.Count;
        partsHolder.Object.Get<GridLayout>()!.ColumnCount = cellCount == 4 ? 2 : 3;

        AddPartCell(frame, amount: 1);
        foreach (var part in slot.parts)
            AddPartCell(part.itemConfig!.Data, part.amount);
    }

    /// <summary>Adds a cell for a kind of part. It is hidden until the animation shows it.</summary>
    void AddPartCell(ItemData item, int amount)
    {
        var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
        cell.SetItem(item, enableItemCellButton: false);
        cell.FillCount($"×{amount}");
        cell.ShowPrice(item.price);
        cell.SetNotification(enable: false);
        cell.Object.SetActive(false);
    }

    /// <summary>Moves the vehicle to the storage. If this fails, a popup informs the player, who can then try again.</summary>
    public Task CollectNewItem() => collectRunner.RunUnlessBusy(async () =>
    {
        var isCollected = GameData.Inventory.HasSpace() && await controller.CollectNewItem();
        if (isCollected)
            ShowRevealPopup(false);
        else if (!GameData.Inventory.HasSpace())
            InventoryFullPopup.Open();
        else
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
    });

    protected override void OnDisabled()
    {
        revealPopup.SetState(false);

        // otherwise, the question would still be open in the city
        CloseQuestion();
    }
}
