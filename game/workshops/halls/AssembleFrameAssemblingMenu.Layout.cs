namespace Vantor.Assemble;

partial class AssembleFrameAssemblingMenu
{
    const float SideWidth = 316, LoreHeight = 128, BelowManager = 84, StartHeight = 132,
        ProgressHeight = 204, ButtonWidth = 190, RingSize = 168, GoldSize = 158;

    static readonly BoxStyle goldenTile =
        Theme.Card with { Fill = Colour.FromHex("FFE9A0"), FillBelow = Colour.FromHex("F6B93B"), EdgeColour = Colour.FromHex("B9770F"), Gloss = 0.3f };

    public static AssembleFrameAssemblingMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("parts").FillParent();
        return home.Add<AssembleFrameAssemblingMenu>(menu =>
        {
            menu.controller = controller;
            var ring = home.Child("next part").PinAt(AssembledPartView.ScreenPosition, new(RingSize));
            ring.AddBackground(Theme.SelectionFrame with { Radius = RingSize / 2 });
            ring.Rect!.Pivot = new(0.5f);
            ring.Rect.AnchoredPosition = Vector2.Zero;
            ring.Add<AutoScale>(static scale => (scale.frequency, scale.minMaxScale) = (6, new(0.92f, 1.06f)));
            menu.focusRing = ring.AddFadeTransition();

            var parts = home.Row(null, Theme.SpacingM, name: "cells").CentreChildren();
            // five kinds of parts leave enough space for the start button
            parts.PinAt(new(0.5f, 0), new(760, AssemblePartCell.Size.Y), new(-Theme.SpacingXL, Theme.SpacingL));
            parts.Get<RowLayout>()!.Alignment = new(0.5f);
            menu.partsListHolder = parts.Add<UIListHolderComponent>();
            menu.partsPainel = parts.AddFadeTransition();

            menu.lorePanel = Side(home, "vehicle", LoreHeight, new(1, 1), -RoomHeader.Top - BelowManager, column =>
            {
                menu.txtItemName = column.Text("", Theme.Heading);
                menu.txtLore = column.Text("", Theme.Label with { Size = 16, MinSize = 13, Weight = FontWeight.Medium, Wraps = true });
                menu.txtLore.Object.SetSize(height: 60);
            });
            menu.startAssemblePanel = Side(home, "start", StartHeight, new(1, 0), Theme.SpacingL, column =>
            {
                column.Row(row =>
                {
                    row.Icon("clock", 28);
                    menu.txtNecessaryTime = row.Text("", Theme.Number with { Size = 20 });
                }).CentreChildren().Get<RowLayout>()!.Alignment = new(0.5f);
                menu.startAssembleCostButton = column.CostButton("", name: "start");
            });
            (menu.managerTag, menu.managerTagValue) = Discount(menu.startAssemblePanel.Object);
            menu.assembleInProgressPanel = Side(home, "in progress", ProgressHeight, new(1, 0), Theme.SpacingL, column =>
            {
                menu.txtAssemblingTime = column.Timer(SideWidth - Theme.SpacingXL, hasRing: true);
                menu.hurryUpHCButton = column.CostButton("", name: "hurry up");
                menu.hurryUpAdButton = column.AdButton("", AdLocations.HurryAssembly);
            });
            (menu.managerTagProgress, menu.managerTagProgressValue) = Discount(menu.assembleInProgressPanel.Object);
            menu.BuildGoldenOffer(home);
            menu.btSellItem = Button(home.ActionButton(ButtonStyle.Secondary,
                new LocalizedText(Texts.Assemble, "sell_frame"), menu.OpenSellFramePopup, ButtonWidth, name: "sell"));
            var back = home.ActionButton(ButtonStyle.See,
                new LocalizedText(Texts.Assemble, "whole_view"), menu.GoBackToCarView, ButtonWidth, name: "whole view");
            back.Object.Add<BackButtonUI>(one => one.button = back.button);
            menu.btBackToCar = Button(back);
            var speech = home.BuildSpeechBubble(CharacterType.DAREZEDIV);
            speech.Object.Add<TextBinding>(binding =>
            {
                binding.Target = speech;
                binding.Set(new LocalizedText(Texts.Assemble, ASSEMBLING_CHARACTER_DIALOG));
            });
            // the speech bubble is at the left, because the hall's sign is in the middle
            speech.Object.Parent!.Rect!.AnchoredPosition = new(Theme.SpacingL + RoomHeader.Height, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingL);
            menu.speech = speech.Object.Parent!.AddFadeTransition();
            menu.sellPanel = AssemblePopupSell.Build(page);
            menu.popUpGoldenOffer = PopUpGoldenOffer.Build(page);
        });
    }

    /// <summary>Builds the tag with the manager's discount, at the corner of a card.</summary>
    static (BaseTransition Tag, Text Value) Discount(SceneObject card)
    {
        var tag = card.Child("discount").PinAt(new(0, 1), new(66, 28), new(-14, 12));
        tag.AddBackground(Theme.Sign with { Fill = Theme.GreenBelow });
        var value = tag.Text("", Theme.TextOnGlass with { Size = 16 });
        value.Object.FillParent(2);
        return (tag.AddScaleTransition(), value);
    }

    /// <summary>Builds the button with a picture of the golden vehicle, which opens the offer.</summary>
    void BuildGoldenOffer(SceneObject home)
    {
        var tile = home.Child("in gold").PinAt(Vector2.Zero, new(GoldSize), new(Theme.SpacingL));
        tile.Add<TextureLayer>();
        tile.Add<BoxGraphic>(static shape => shape.Style = goldenTile);
        goldenPicture = tile.Picture(null, GoldSize - 44);
        goldenPicture.Object.PinAt(new(0.5f, 1), new(GoldSize - 36), new(0, -4));
        tile.Text(new LocalizedText(Texts.Assemble, "golden_offer"), Theme.TextOnColour(18, Theme.OrangeEdge)).Object
            .PinAt(new(0.5f, 0), new(GoldSize - 12, 28), new(0, 10));
        tile.Add<Button>(button => button.Clicked.Add(OpenGoldenOffer)).ScaleWhenTouched().AddClickSound();
        goldenOfferIcon = tile.AddScaleTransition();
    }

    static BaseTransition Side(SceneObject home, string name, float height, Vector2 spot, float up, Action<SceneObject> build)
    {
        var card = home.Card(Theme.QuietEdge, new(SideWidth, height), name: name).PinAt(spot, new(SideWidth, height), new(-Theme.SpacingL, up));
        card.Column(build, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
        return card.AddFadeTransition();
    }

    static BaseTransition Button(ButtonUI button) =>
        button.Object.PinAt(Vector2.Zero, new(ButtonWidth, Theme.ButtonHeight), new(Theme.SpacingL)).AddFadeTransition();
}
