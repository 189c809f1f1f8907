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
        popup.thisPanel = popup.Object.AddDialog(new(TextTables.VehicleAssembly, "sell_frame"), panel =>
        {
            panel.AddRow(row =>
            {
                popup.iconFrame = row.AddEmptyPicture(IconSize);
                popup.txtDevaluePercentage = row.AddEmptyText(Theme.Message with { Align = TextAlign.Left });
                popup.txtDevaluePercentage.Object.SetSize(grow: 1);
            }, Theme.SpacingM).CentreChildrenVertically();
            var cells = panel.AddRow(spacing: Theme.SpacingS, name: "parts").SetSize(height: AssemblePartCell.CellSize.Y).AlignChildren(Anchor.Centre);
            popup.partsHolder = cells.Add<UIListHolderComponent>();
            popup.txtSellingPrice = panel.AddEmptyText(Theme.Number with { FontSize = 30, Align = TextAlign.Centre });
            panel.AddRow(row =>
            {
                row.AddActionButton(ButtonStyle.Secondary, new LocalizedText(TextTables.VehicleAssembly, "keep"), popup.ClosePanel).PressOnEnterKey();
                row.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.VehicleAssembly, "sell"), popup.DoSell);
            });
        }, PanelWidth, popup.ClosePanel));

    public void FillPanel(AssembleSlot slot, Action sellCallback)
    {
        this.sellCallback = sellCallback;
        var rules = AssembleBuildingMenu.AssembleConfigData;
        iconFrame.Picture = Icons.GetPortrait(slot.frame!.itemConfigId);
        txtDevaluePercentage.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "sell_loss"),
            MathF.Round(rules.sellFactorLoss * 100));
        partsHolder.Clear();
        foreach (var part in slot.parts)
        {
            var total = slot.GetNecessaryPartAmount(part.itemConfigId).total;
            var cell = partsHolder.Spawn(AssemblePartCell.CellTemplate);
            cell.SetItem(part.itemConfig!.Data, enableItemCellButton: false);
            cell.FillCount($"{part.amount}/{total}");
            cell.ChangeColor(part.amount == total);
            cell.SetNotification(false);
        }

        txtSellingPrice.Content =
            $"{HelperConvertAndFormat.GetTextIcon(CurrencyType.SC)} {HelperConvertAndFormat.FormatNumber(rules.CalculateSellingPrice(slot, GameData.Items))}";
    }

    public void OpenPanel() => thisPanel.DoTween(true);

    public void ClosePanel() => thisPanel.DoTween(false);

    public void DoSell()
    {
        ClosePanel();
        sellCallback?.Invoke();
    }
}
