namespace Vantor.Assemble;

/// <summary>The popup that asks whether the player wants to sell a vehicle frame together with the parts that were added to it.</summary>
public class AssemblePopupSell : Component
{
    const float IconSize = 112, PanelWidth = 680;

    Action? sellCallback;

    public BaseTransition thisPanel = null!;
    public Image iconFrame = null!;
    public Text txtDevaluePercentage = null!, txtSellingPrice = null!;
    public UIListHolderComponent partsHolder = null!;

    public static AssemblePopupSell Build(SceneObject parent) => parent.AddChild("sale").FillParent().Add<AssemblePopupSell>(popup =>
        popup.thisPanel = popup.Object.AddDialog(new(TextTables.VehicleAssembly, "sell_frame"), popup.BuildContent, PanelWidth, popup.ClosePanel));

    void BuildContent(SceneObject panel)
    {
        panel.AddRow(row =>
        {
            iconFrame = row.AddEmptyPicture(IconSize);
            txtDevaluePercentage = row.AddEmptyText(Theme.Message with { Align = TextAlign.Left });
            txtDevaluePercentage.Object.SetSize(grow: 1);
        }, Theme.SpacingM).CentreChildrenVertically();

        var cells = panel.AddRow(spacing: Theme.SpacingS, name: "parts").SetSize(height: AssemblePartCell.CellSize.Y).AlignChildren(Anchor.Centre);
        partsHolder = cells.Add<UIListHolderComponent>();
        txtSellingPrice = panel.AddEmptyText(Theme.Number with { FontSize = 30, Align = TextAlign.Centre });

        panel.AddRow(row =>
        {
            row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.VehicleAssembly, "keep"), ClosePanel).PressOnEnterKey();
            row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.VehicleAssembly, "sell"), DoSell);
        });
    }

    /// <summary>Shows the vehicle frame, the parts that were added to it, and the price that the player gets for all of them.</summary>
    /// <param name="sellCallback">Sells the vehicle frame. Called when the player confirms the sale.</param>
    public void FillPanel(AssembleSlot slot, Action sellCallback)
    {
        this.sellCallback = sellCallback;
        iconFrame.Picture = Icons.GetModelPicture(slot.frame!.itemConfigId);

        // the player gets less than the frame and the parts are worth
        var lossPercent = MathF.Round(GameData.AssemblySettings.sellFactorLoss * 100);
        txtDevaluePercentage.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "sell_loss"), lossPercent);

        partsHolder.Clear();
        foreach (var part in slot.parts)
            AddPartCell(part, slot.GetNecessaryPartAmount(part.itemConfigId).total);

        var price = GameData.AssemblySettings.CalculateSellingPrice(slot, GameData.Items);
        txtSellingPrice.Content = $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(price)}";
    }

    void AddPartCell(FramePart part, int totalAmount)
    {
        var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
        cell.SetItem(part.itemConfig!.Data, enableItemCellButton: false);
        cell.FillCount($"{part.amount}/{totalAmount}");
        cell.ChangeColor(part.amount == totalAmount);
        cell.SetNotification(enable: false);
    }

    public void OpenPanel() => thisPanel.Show();

    public void ClosePanel() => thisPanel.Hide();

    public void DoSell()
    {
        ClosePanel();
        sellCallback?.Invoke();
    }
}
