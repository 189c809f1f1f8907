namespace Vantor.UI;

/// <summary>Popup that asks how much of a building material the player wants to throw away.</summary>
public class DeleteMaterialView : Component
{
    public const string PageName = "IN_DELETE_MATERIAL";

    const string IN_INVENTORY = "in_inventory";

    public UIMaterialCard materialUI = null!;
    public Text inInventoryText = null!;
    public Text amountText = null!;
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> runtimePlayerInventory = new();
    public UIPage uiPage = null!;

    /// <summary>The buttons that change the amount, and the one that throws the material away. Buttons without an effect are disabled.</summary>
    public Button lessButton = null!, moreButton = null!, confirmButton = null!;

    BuildingMaterialsData materialData = new();
    readonly SingleTaskRunner requests = new();

    public int amountToDelete { get; private set; }

    /// <summary>Shows the material that the player has selected, with an amount of 0.</summary>
    public void Fill()
    {
        materialData = runtimePlayerInventory.Value.Data.materialSelectedForDeletion ?? new();
        materialUI.Fill(materialData);
        inInventoryText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.GlobalMarket, IN_INVENTORY), materialData.value);
        SetAmount(0);
    }

    public void AddAmount() => SetAmount(amountToDelete + 1);

    public void RemoveAmount() => SetAmount(amountToDelete - 1);

    void SetAmount(int amount)
    {
        amountToDelete = Math.Clamp(amount, 0, Math.Max(0, materialData.value));
        amountText.Content = HelperConvertAndFormat.FormatNumber(amountToDelete);
        lessButton.IsInteractable = amountToDelete > 0;
        moreButton.IsInteractable = amountToDelete < materialData.value;
        confirmButton.IsInteractable = amountToDelete > 0;
    }

    /// <summary>Closes the popup and throws the chosen amount away. The task ends when the server has answered.</summary>
    public Task DeleteMaterial() => requests.RunUnlessBusy(async () =>
    {
        uiPage.GoToPreviousPage();
        try
        {
            await runtimePlayerInventory.Value.Data.DeleteMaterial(materialData.currencyType, amountToDelete);
        }
        finally
        {
            Send(new TriggerUpdateMaterials());
        }
    });

    public static DeleteMaterialView Build(SceneObject parent)
    {
        var root = parent.AddChild("delete_material").FillParent();
        return root.Add<DeleteMaterialView>(view =>
        {
            var dialog = root.AddDialog(new(TextTables.Common, "throw_away"), view.BuildContent, width: 460, static () => Send(new TriggerClosePopup()));
            view.uiPage = dialog.ConvertToPage(PageName);
            view.uiPage.onEnterPage.Add(view.Fill);
        });
    }

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(BuildMaterialRow, Theme.SpacingM).CentreChildrenVertically();
        panel.AddRow(BuildAmountRow, Theme.SpacingM, name: "amounts").CentreChildrenHorizontally();

        var confirmText = new LocalizedText(TextTables.Common, "throw_away");
        confirmButton = panel.AddActionButton(ButtonStyle.Close, confirmText, () => DeleteMaterial().Forget(), name: "confirm").button!;
    }

    /// <summary>Builds the material's icon and name, and a text with the amount that the player owns.</summary>
    void BuildMaterialRow(SceneObject row)
    {
        var icon = row.AddEmptyPicture(92);
        var textColumn = row.AddColumn(spacing: Theme.SpacingXS).SetSize(grow: 1);
        var name = textColumn.AddEmptyText(Theme.Heading);
        inInventoryText = textColumn.AddEmptyText(Theme.Label);

        // fills the icon and the name when the popup opens
        materialUI = Object.Add<UIMaterialCard>(card =>
        {
            card.materialIcon = icon;
            card.txtName = name;
            card.materialOptions = MaterialCardFactory.AllMaterialIcons;
        });
    }

    /// <summary>Builds the chosen amount, between the buttons that decrease and increase it.</summary>
    void BuildAmountRow(SceneObject row)
    {
        lessButton = row.AddIconButton(ButtonStyle.Navigation, "minus", size: 60);
        amountText = row.AddEmptyText(Theme.Number with { FontSize = 40, Align = TextAlign.Centre });
        amountText.Object.SetSize(150, 60);
        moreButton = row.AddIconButton(ButtonStyle.Navigation, "plus", size: 60);

        // a tap changes the amount by one. A held button changes it faster and faster, and in larger steps if the player owns much
        RepeatButton.AddTo(lessButton, onSingleTap: RemoveAmount,
            changeAmountWhileHeld: change => SetAmount(amountToDelete - change), getHighestTotal: GetOwnedAmount);
        RepeatButton.AddTo(moreButton, onSingleTap: AddAmount,
            changeAmountWhileHeld: change => SetAmount(amountToDelete + change), getHighestTotal: GetOwnedAmount);
    }

    int GetOwnedAmount() => materialData.value;
}
