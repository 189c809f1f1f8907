namespace Vantor.Assemble;

partial class AssembleFrameAssemblingMenu
{
    const float SideWidth = 316, LoreHeight = 128, BelowManager = 84, StartHeight = 132, ProgressHeight = 204, ButtonWidth = 190, RingSize = 168, GoldSize = 158;

    static readonly BoxStyle goldenTile = Theme.Card with { Fill = Colour.FromHex("FFE9A0"), FillBelow = Colour.FromHex("F6B93B"), EdgeColour = Colour.FromHex("B9770F"), Gloss = 0.3f };

    public static AssembleFrameAssemblingMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("parts").Filling();
        return home.Add<AssembleFrameAssemblingMenu>(menu =>
        {
            menu.controller = controller;
            var ring = home.Child("next part").Pinned(AssembledPartView.Focus, new(RingSize));
            ring.Painted(Theme.Chosen with { Radius = RingSize / 2 });
            ring.Rect!.Pivot = new(0.5f);
            ring.Rect.AnchoredPosition = Vector2.Zero;
            ring.Add<AutoScale>(static scale => (scale.frequency, scale.minMaxScale) = (6, new(0.92f, 1.06f)));
            menu.focusRing = ring.Fading();

            var parts = home.Row(null, Theme.Room, name: "cells").Centred();
            // five kinds of parts leave enough space for the start button
            parts.Pinned(new(0.5f, 0), new(760, AssemblePartCell.Size.Y), new(-Theme.Far, Theme.Wide));
            parts.Get<RowGroup>()!.Alignment = new(0.5f);
            menu.partsListHolder = parts.Add<UIListHolderComponent>();
            menu.partsPainel = parts.Fading();

            menu.lorePanel = Side(home, "vehicle", LoreHeight, new(1, 1), -RoomHead.Top - BelowManager, column =>
            {
                menu.txtItemName = column.Text("", Theme.Heading);
                menu.txtLore = column.Text("", Theme.Label with { Size = 16, MinSize = 13, Weight = FontWeight.Medium, Wraps = true });
                menu.txtLore.Object.Sized(height: 60);
            });
            menu.startAssemblePanel = Side(home, "start", StartHeight, new(1, 0), Theme.Wide, column =>
            {
                column.Row(row =>
                {
                    row.Icon("clock", 28);
                    menu.txtNecessaryTime = row.Text("", Theme.Number with { Size = 20 });
                }).Centred().Get<RowGroup>()!.Alignment = new(0.5f);
                menu.startAssembleCostButton = column.CostButton("", name: "start");
            });
            (menu.managerTag, menu.managerTagValue) = Discount(menu.startAssemblePanel.Object);
            menu.assembleInProgressPanel = Side(home, "in progress", ProgressHeight, new(1, 0), Theme.Wide, column =>
            {
                menu.txtAssemblingTime = column.Timer(SideWidth - Theme.Far, hasRing: true);
                menu.hurryUpHCButton = column.CostButton("", name: "hurry up");
                menu.hurryUpAdButton = column.AdButton("", AdLocations.HurryHall);
            });
            (menu.managerTagProgress, menu.managerTagProgressValue) = Discount(menu.assembleInProgressPanel.Object);
            menu.BuildGoldenOffer(home);
            menu.btSellItem = Button(home.ActionButton(Style.Quiet, new LocalizedText(Texts.Assemble, "sell_frame"), menu.OpenSellFramePopup, ButtonWidth, name: "sell"));
            var back = home.ActionButton(Style.See, new LocalizedText(Texts.Assemble, "whole_view"), menu.GoBackToCarView, ButtonWidth, name: "whole view");
            back.Object.Add<BackButtonUI>(one => one.button = back.button);
            menu.btBackToCar = Button(back);
            var speech = home.BuildSpeech(CharacterType.DAREZEDIV);
            speech.Object.Add<TextBinding>(binding =>
            {
                binding.Target = speech;
                binding.Set(new LocalizedText(Texts.Assemble, ASSEMBLING_CHARACTER_DIALOG));
            });
            // the speech bubble is at the left, because the hall's sign is in the middle
            speech.Object.Parent!.Rect!.AnchoredPosition = new(Theme.Wide + RoomHead.Height, -RoomHead.Top - RoomHead.Height - Theme.Wide);
            menu.speech = speech.Object.Parent!.Fading();
            menu.sellPanel = AssemblePopupSell.Build(page);
            menu.popUpGoldenOffer = PopUpGoldenOffer.Build(page);
        });
    }

    /// <summary>Builds the tag with the manager's discount, at the corner of a card.</summary>
    static (BaseTransition Tag, Text Value) Discount(SceneObject card)
    {
        var tag = card.Child("discount").Pinned(new(0, 1), new(66, 28), new(-14, 12));
        tag.Painted(Theme.Sign with { Fill = Theme.GreenBelow });
        var value = tag.Text("", Theme.OnGlass with { Size = 16 });
        value.Object.Filling(2);
        return (tag.Popping(), value);
    }

    /// <summary>Builds the button with a picture of the golden vehicle, which opens the offer.</summary>
    void BuildGoldenOffer(SceneObject home)
    {
        var tile = home.Child("in gold").Pinned(Vector2.Zero, new(GoldSize), new(Theme.Wide));
        tile.Add<Layer>();
        tile.Add<Shape>(static shape => shape.Style = goldenTile);
        goldenPicture = tile.Picture(null, GoldSize - 44);
        goldenPicture.Object.Pinned(new(0.5f, 1), new(GoldSize - 36), new(0, -4));
        tile.Text(new LocalizedText(Texts.Assemble, "golden_offer"), Theme.OnColour(18, Theme.OrangeEdge)).Object.Pinned(new(0.5f, 0), new(GoldSize - 12, 28), new(0, 10));
        tile.Add<Button>(button => button.Clicked.Add(OpenGoldenOffer)).Springy().Heard();
        goldenOfferIcon = tile.Popping();
    }

    static BaseTransition Side(SceneObject home, string name, float height, Vector2 spot, float up, Action<SceneObject> build)
    {
        var card = home.Card(Theme.QuietEdge, new(SideWidth, height), name: name).Pinned(spot, new(SideWidth, height), new(-Theme.Wide, up));
        card.Column(build, Theme.Space, new Edges(Theme.Room)).Filling();
        return card.Fading();
    }

    static BaseTransition Button(ButtonUI button) => button.Object.Pinned(Vector2.Zero, new(ButtonWidth, Theme.ButtonHeight), new(Theme.Wide)).Fading();
}
