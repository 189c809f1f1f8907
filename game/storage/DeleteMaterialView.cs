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

    /// <summary>
    /// The buttons that decrease the amount, increase the amount, and throw the material away, in this order. Buttons without an effect are disabled.
    /// </summary>
    public Button[] amountButtons = [];

    BuildingMaterialsData materialData = new();
    readonly SingleTaskRunner requests = new();

    public int amountToDelete { get; private set; }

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
        if (amountButtons is [var less, var more, var confirm])
        {
            less.IsInteractable = amountToDelete > 0;
            more.IsInteractable = amountToDelete < materialData.value;
            confirm.IsInteractable = amountToDelete > 0;
        }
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
        UIMaterialCard material = null!;
        Text owned = null!, amount = null!;
        DeleteMaterialView view = null!;
        Button less = null!, more = null!, confirm = null!;
        var page = root.AddDialog(new(TextTables.Common, "throw_away"), panel =>
        {
            panel.AddRow(row =>
            {
                var icon = row.AddEmptyPicture(92);
                row.AddColumn(texts =>
                {
                    var name = texts.AddHeading("");
                    owned = texts.AddLabel("");
                    material = root.Add<UIMaterialCard>(card =>
                    {
                        card.materialIcon = icon;
                        card.txtName = name;
                        card.materialOptions = MaterialCardFactory.AllMaterialIcons;
                    });
                }, Theme.SpacingXS).SetSize(grow: 1);
            }, Theme.SpacingM).CentreChildrenVertically();
            panel.AddRow(row =>
            {
                less = row.AddIconButton(ButtonStyle.Navigation, "minus", size: 60);
                amount = row.AddEmptyText(Theme.Number with { FontSize = 40, Align = TextAlign.Centre });
                amount.Object.SetSize(150, 60);
                more = row.AddIconButton(ButtonStyle.Navigation, "plus", size: 60);
            }, Theme.SpacingM, name: "amounts").CentreChildrenHorizontally();
            confirm = panel.AddActionButton(ButtonStyle.Close, new LocalizedText(TextTables.Common, "throw_away"),
                () => view.DeleteMaterial().Forget(), name: "confirm").button!;
        }, width: 460, static () => Send(new TriggerClosePopup())).ConvertToPage(PageName);
        view = root.Add<DeleteMaterialView>(one =>
        {
            one.materialUI = material;
            one.inInventoryText = owned;
            one.amountText = amount;
            one.uiPage = page;
            one.amountButtons = [less, more, confirm];
            RepeatButton.AddTo(less, one.RemoveAmount, by => one.SetAmount(one.amountToDelete - by), () => one.materialData.value);
            RepeatButton.AddTo(more, one.AddAmount, by => one.SetAmount(one.amountToDelete + by), () => one.materialData.value);
        });
        page.onEnterPage.Add(view.Fill);
        return view;
    }
}
