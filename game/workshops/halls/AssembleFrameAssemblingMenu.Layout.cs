namespace Vantor.Assemble;

partial class AssembleFrameAssemblingMenu
{
    const float SideWidth = 316, LoreHeight = 128, BelowManager = 84, StartHeight = 132,
        ProgressHeight = 204, ButtonWidth = 190, RingSize = 168, GoldSize = 158;

    static readonly BoxStyle goldenTile =
        Theme.Card with { Fill = Colour.FromHex("FFE9A0"), FillBelow = Colour.FromHex("F6B93B"), EdgeColour = Colour.FromHex("B9770F"), Gloss = 0.3f };

    public static AssembleFrameAssemblingMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.Child("parts").FillParent();
        return root.Add<AssembleFrameAssemblingMenu>(menu =>
        {
            menu.controller = controller;
            var ring = root.Child("next part").PinAt(AssembledPartView.ScreenPosition, new(RingSize));
            ring.AddBackground(Theme.SelectionFrame with { Radius = RingSize / 2 });
            ring.Rect!.Pivot = new(0.5f);
            ring.Rect.AnchoredPosition = Vector2.Zero;
            ring.Add<AutoScale>(static scale => (scale.frequency, scale.minMaxScale) = (6, new(0.92f, 1.06f)));
            menu.focusRing = ring.AddFadeTransition();

            var parts = root.Row(null, Theme.SpacingM, name: "cells").CentreChildren();
            // the row is wide enough for five cells, and leaves space for the start button at its right
            parts.PinAt(new(0.5f, 0), new(760, AssemblePartCell.Size.Y), new(-Theme.SpacingXL, Theme.SpacingL));
            parts.Get<RowLayout>()!.Alignment = new(0.5f);
            menu.partsListHolder = parts.Add<UIListHolderComponent>();
            menu.partsPainel = parts.AddFadeTransition();

            menu.lorePanel = Side(root, "vehicle", LoreHeight, new(1, 1), -RoomHeader.Top - BelowManager, column =>
            {
                menu.txtItemName = column.Text("", Theme.Heading);
                menu.txtLore = column.Text("", Theme.Label with { Size = 16, MinSize = 13, Weight = FontWeight.Medium, Wraps = true });
                menu.txtLore.Object.SetSize(height: 60);
            });
            menu.startAssemblePanel = Side(root, "start", StartHeight, new(1, 0), Theme.SpacingL, column =>
            {
                column.Row(row =>
                {
                    row.Icon("clock", 28);
                    menu.txtNecessaryTime = row.Text("", Theme.Number with { Size = 20 });
                }).CentreChildren().Get<RowLayout>()!.Alignment = new(0.5f);
                menu.startAssembleCostButton = column.CostButton("", name: "start");
            });
            (menu.managerTag, menu.managerTagValue) = Discount(menu.startAssemblePanel.Object);
            menu.assembleInProgressPanel = Side(root, "in progress", ProgressHeight, new(1, 0), Theme.SpacingL, column =>
            {
                menu.txtAssemblingTime = column.Timer(SideWidth - Theme.SpacingXL, hasRing: true);
                menu.hurryUpHCButton = column.CostButton("", name: "hurry up");
                menu.hurryUpAdButton = column.AdButton("", AdLocations.HurryAssembly);
            });
            (menu.managerTagProgress, menu.managerTagProgressValue) = Discount(menu.assembleInProgressPanel.Object);
            menu.BuildGoldenOffer(root);
            menu.btSellItem = Button(root.ActionButton(ButtonStyle.Secondary,
                new LocalizedText(Texts.Assemble, "sell_frame"), menu.OpenSellFramePopup, ButtonWidth, name: "sell"));
            var back = root.ActionButton(ButtonStyle.See,
                new LocalizedText(Texts.Assemble, "whole_view"), menu.GoBackToCarView, ButtonWidth, name: "whole view");
            back.Object.Add<BackButtonUI>(backButton => backButton.button = back.button);
            menu.btBackToCar = Button(back);
            var speech = root.BuildSpeechBubble(CharacterType.DAREZEDIV);
            speech.Object.Add<TextBinding>(binding =>
            {
                binding.Target = speech;
                binding.Set(new LocalizedText(Texts.Assemble, ASSEMBLING_CHARACTER_DIALOG));
            });
            // the speech bubble is on the left, because the middle of the hall's front has a sign
            speech.Object.Parent!.Rect!.AnchoredPosition = new(Theme.SpacingL + RoomHeader.Height, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingL);
            menu.speech = speech.Object.Parent!.AddFadeTransition();
            menu.sellPanel = AssemblePopupSell.Build(parent);
            menu.popUpGoldenOffer = PopUpGoldenOffer.Build(parent);
        });
    }

    /// <summary>Adds a tag with the manager's discount to the corner of a card.</summary>
    static (BaseTransition Tag, Text Value) Discount(SceneObject card)
    {
        var tag = card.Child("discount").PinAt(new(0, 1), new(66, 28), new(-14, 12));
        tag.AddBackground(Theme.Sign with { Fill = Theme.GreenBelow });
        var value = tag.Text("", Theme.TextOnGlass with { Size = 16 });
        value.Object.FillParent(2);
        return (tag.AddScaleTransition(), value);
    }

    /// <summary>Builds the button that shows the golden vehicle and opens its offer.</summary>
    void BuildGoldenOffer(SceneObject parent)
    {
        var tile = parent.Child("in gold").PinAt(Vector2.Zero, new(GoldSize), new(Theme.SpacingL));
        tile.Add<TextureLayer>();
        tile.Add<BoxGraphic>(static shape => shape.Style = goldenTile);
        goldenPicture = tile.Picture(null, GoldSize - 44);
        goldenPicture.Object.PinAt(new(0.5f, 1), new(GoldSize - 36), new(0, -4));
        tile.Text(new LocalizedText(Texts.Assemble, "golden_offer"), Theme.TextOnColour(18, Theme.OrangeEdge)).Object
            .PinAt(new(0.5f, 0), new(GoldSize - 12, 28), new(0, 10));
        tile.Add<Button>(button => button.Clicked.Add(OpenGoldenOffer)).ScaleWhenTouched().AddClickSound();
        goldenOfferIcon = tile.AddScaleTransition();
    }

    static BaseTransition Side(SceneObject parent, string name, float height, Vector2 anchor, float offsetY, Action<SceneObject> buildContent)
    {
        var card = parent.Card(Theme.QuietEdge, new(SideWidth, height), name: name).PinAt(anchor, new(SideWidth, height), new(-Theme.SpacingL, offsetY));
        card.Column(buildContent, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
        return card.AddFadeTransition();
    }

    static BaseTransition Button(ButtonUI button) =>
        button.Object.PinAt(Vector2.Zero, new(ButtonWidth, Theme.ButtonHeight), new(Theme.SpacingL)).AddFadeTransition();
}
