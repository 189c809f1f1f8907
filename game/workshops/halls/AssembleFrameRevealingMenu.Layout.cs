namespace Vantor.Assemble;

partial class AssembleFrameRevealingMenu
{
    const float PanelWidth = 400, PanelHeight = 566;

    public static AssembleFrameRevealingMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.AddChild("reveal").FillParent();
        return root.Add<AssembleFrameRevealingMenu>(menu =>
        {
            menu.controller = controller;
            var card = root.AddCard(Theme.GainColour, new(PanelWidth, PanelHeight), name: "new vehicle")
                .PinAt(Anchor.TopRight, size: new(PanelWidth, PanelHeight), offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));
            card.AddColumn(column =>
            {
                menu.txtItemName = column.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre });
                menu.txtRarity = column.AddEmptyText(Theme.TintedNumber with { FontSize = 18, Align = TextAlign.Centre });
                var cells = column.AddGrid(AssemblePartCell.CellSize, 3, Theme.SpacingS).SetSize(height: 2 * AssemblePartCell.CellSize.Y + Theme.SpacingS);
                cells.Get<GridLayout>()!.Alignment = new(0.5f, 1);
                menu.partsHolder = cells.Add<UIListHolderComponent>();
                menu.txtValueCalculation = AddValueRow(column, "value_of_parts", "sc", 20);
                menu.txtFinalSCValue = AddValueRow(column, "value_now", "sc", 26);
                menu.txtPercentage = AddValueRow(column, "gained", "", 20);
                menu.txtNetWorth = AddValueRow(column, "net_worth", "net_worth", 20);
                column.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"),
                    () => menu.CollectNewItem().Forget()).PressOnEnterKey();
            }, 6, new Insets(Theme.SpacingM)).FillParent();
            menu.goldTransition = card.AddChild("golden rim").FillParent().AddBackground(Theme.SelectionFrame).Object.AddFadeTransition();
            menu.revealPopup = card.AddFadeTransition();
            menu.revealPopup.SetState(false);
        });
    }

    static Text AddValueRow(SceneObject column, string textKey, string icon, float size)
    {
        Text number = null!;
        column.AddRow(row =>
        {
            row.AddText(new LocalizedText(TextTables.VehicleAssembly, textKey), Theme.Label with { FontSize = 16 }).Object.SetSize(grow: 1);
            if (icon.Length > 0)
                row.AddIcon(icon, size + 4);
            number = row.AddEmptyText(Theme.Number with { FontSize = size });
        }, Theme.SpacingXS).CentreChildrenVertically();
        return number;
    }
}
