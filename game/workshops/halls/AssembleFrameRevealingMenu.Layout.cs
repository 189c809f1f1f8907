namespace Vantor.Assemble;

partial class AssembleFrameRevealingMenu
{
    const float PanelWidth = 400, PanelHeight = 566;

    public static AssembleFrameRevealingMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.Child("reveal").FillParent();
        return root.Add<AssembleFrameRevealingMenu>(menu =>
        {
            menu.controller = controller;
            var card = root.Card(Theme.GainColour, new(PanelWidth, PanelHeight), name: "new vehicle")
                .PinAt(Vector2.One, new(PanelWidth, PanelHeight), new(-Theme.SpacingL, -RoomHeader.Top));
            card.Column(column =>
            {
                menu.txtItemName = column.Text("", Theme.Heading with { Size = 26, Align = TextAlign.Centre });
                menu.txtRarity = column.Text("", Theme.TintedNumber with { Size = 18, Align = TextAlign.Centre });
                var cells = column.Grid(AssemblePartCell.Size, 3, Theme.SpacingS).SetSize(height: 2 * AssemblePartCell.Size.Y + Theme.SpacingS);
                cells.Get<GridLayout>()!.Alignment = new(0.5f, 1);
                menu.partsHolder = cells.Add<UIListHolderComponent>();
                menu.txtValueCalculation = Line(column, "value_of_parts", "sc", 20);
                menu.txtFinalSCValue = Line(column, "value_now", "sc", 26);
                menu.txtPercentage = Line(column, "gained", "", 20);
                menu.txtNetWorth = Line(column, "net_worth", "net_worth", 20);
                column.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => menu.CollectNewItem().Forget()).PressOnEnter();
            }, 6, new Insets(Theme.SpacingM)).FillParent();
            menu.goldTransition = card.Child("golden rim").FillParent().AddBackground(Theme.SelectionFrame).Object.AddFadeTransition();
            menu.revealPopup = card.AddFadeTransition();
            menu.revealPopup.SetState(false);
        });
    }

    static Text Line(SceneObject column, string textKey, string icon, float size)
    {
        Text number = null!;
        column.Row(row =>
        {
            row.Text(new LocalizedText(Texts.Assemble, textKey), Theme.Label with { Size = 16 }).Object.SetSize(grow: 1);
            if (icon.Length > 0)
                row.Icon(icon, size + 4);
            number = row.Text("", Theme.Number with { Size = size });
        }, Theme.SpacingXS).CentreChildren();
        return number;
    }
}
