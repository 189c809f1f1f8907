namespace Vantor.Assemble;

partial class AssembleFrameRevealingMenu
{
    const float PanelWidth = 400, PanelHeight = 566;

    public static AssembleFrameRevealingMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.AddChild("reveal").FillParent();
        root.Add<TallWindowLayer>();
        return root.Add<AssembleFrameRevealingMenu>(menu =>
        {
            menu.controller = controller;

            var card = root.AddCard(Theme.GainColour, new(PanelWidth, PanelHeight), name: "new vehicle")
                .PinAt(Anchor.TopRight, size: new(PanelWidth, PanelHeight), offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));
            card.AddColumn(menu.BuildVehicleInfo, spacing: 6, padding: new Insets(Theme.SpacingM)).FillParent();

            // a golden rim around the card, which is only shown for a golden vehicle
            var rim = card.AddChild("golden rim").FillParent();
            rim.AddBackground(Theme.SelectionFrame);
            menu.goldTransition = rim.AddFadeTransition();

            // the card is hidden until the vehicle has driven out of the gate
            menu.revealPopup = card.AddFadeTransition();
            menu.revealPopup.SetState(false);
        });
    }

    /// <summary>Builds the vehicle's name and rarity, the cells for its parts, the prices, and the button that collects the vehicle.</summary>
    void BuildVehicleInfo(SceneObject column)
    {
        txtItemName = column.AddEmptyText(Theme.Heading with { FontSize = 26, Align = TextAlign.Centre });
        txtRarity = column.AddEmptyText(Theme.TintedNumber with { FontSize = 18, Align = TextAlign.Centre });

        // leaves space for two rows of cells
        var cellsHeight = 2 * AssemblePartCell.CellSize.Y + Theme.SpacingS;
        var cells = column.AddGrid(AssemblePartCell.CellSize, columns: 3, Theme.SpacingS).SetSize(height: cellsHeight);
        cells.Get<GridLayout>()!.Alignment = Anchor.Top;
        partsHolder = cells.Add<UIListHolderComponent>();

        txtValueCalculation = AddValueRow(column, "value_of_parts", icon: "sc", fontSize: 20);
        txtFinalSCValue = AddValueRow(column, "value_now", icon: "sc", fontSize: 26);
        txtPercentage = AddValueRow(column, "gained", icon: "", fontSize: 20);
        txtNetWorth = AddValueRow(column, "net_worth", icon: "net_worth", fontSize: 20);

        var collectText = new LocalizedText(TextTables.Common, "collect");
        column.AddActionButton(ButtonStyle.Primary, collectText, () => CollectNewItem().Forget()).PressOnEnterKey();
    }

    /// <summary>Adds a row with a label and a number. Returns the text for the number, which is empty at first.</summary>
    /// <param name="icon">The icon before the number; empty for none.</param>
    static Text AddValueRow(SceneObject column, string textKey, string icon, float fontSize)
    {
        var row = column.AddRow(spacing: Theme.SpacingXS).CentreChildrenVertically();
        var label = row.AddText(new LocalizedText(TextTables.VehicleAssembly, textKey), Theme.Label with { FontSize = 16 });
        label.Object.SetSize(grow: 1);
        if (icon.Length > 0)
            row.AddIcon(icon, fontSize + 4);
        return row.AddEmptyText(Theme.Number with { FontSize = fontSize });
    }
}
