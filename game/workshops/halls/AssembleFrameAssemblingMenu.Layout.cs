namespace Vantor.Assemble;

partial class AssembleFrameAssemblingMenu
{
    const float SidePanelWidth = 316, LorePanelHeight = 128, LorePanelTop = 84, StartPanelHeight = 132,
        ProgressPanelHeight = 204, ButtonWidth = 190, RingSize = 168, GoldenOfferSize = 158;

    static readonly BoxStyle goldenOfferStyle =
        Theme.Card with
        {
            FillColour = Colour.FromHex("FFE9A0"),
            GradientBottomColour = Colour.FromHex("F6B93B"),
            EdgeColour = Colour.FromHex("B9770F"),
            GlossStrength = 0.3f,
        };

    public static AssembleFrameAssemblingMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.AddChild("parts").FillParent();
        return root.Add<AssembleFrameAssemblingMenu>(menu =>
        {
            menu.controller = controller;
            var ring = root.AddChild("next part").PinAt(AssembledPartView.CloseUpScreenPosition, size: new(RingSize));
            ring.AddBackground(Theme.SelectionFrame with { CornerRadius = RingSize / 2 });
            ring.Rect!.Pivot = new(0.5f);
            ring.Rect.AnchoredPosition = Vector2.Zero;
            ring.Add<AutoScale>(static scale => (scale.frequency, scale.minMaxScale) = (6, new(0.92f, 1.06f)));
            menu.focusRing = ring.AddFadeTransition();

            var parts = root.AddRow(spacing: Theme.SpacingM, name: "cells").AlignChildren(Anchor.Centre);

            // the row is wide enough for five cells, and leaves space for the start button at its right
            parts.PinAt(Anchor.Bottom, size: new(760, AssemblePartCell.CellSize.Y), offset: new(-Theme.SpacingXL, Theme.SpacingL));
            menu.partsListHolder = parts.Add<UIListHolderComponent>();
            menu.partsPainel = parts.AddFadeTransition();

            menu.lorePanel = AddSidePanel(root, "vehicle", LorePanelHeight, new(1, 1), -RoomHeaderFactory.HeaderDistanceFromTop - LorePanelTop, column =>
            {
                menu.txtItemName = column.AddEmptyText(Theme.Heading);
                menu.txtLore = column.AddEmptyText(Theme.Label with { FontSize = 16, MinFontSize = 13, Weight = FontWeight.Medium, Wraps = true });
                menu.txtLore.Object.SetSize(height: 60);
            });
            menu.startAssemblePanel = AddSidePanel(root, "start", StartPanelHeight, new(1, 0), Theme.SpacingL, column =>
            {
                column.AddRow(row =>
                {
                    row.AddIcon("clock", 28);
                    menu.txtNecessaryTime = row.AddEmptyText(Theme.Number with { FontSize = 20 });
                }).AlignChildren(Anchor.Centre);
                menu.startAssembleCostButton = column.AddCostButton("", name: "start");
            });
            (menu.managerTag, menu.managerTagValue) = AddDiscountTag(menu.startAssemblePanel.Object);
            menu.assembleInProgressPanel = AddSidePanel(root, "in progress", ProgressPanelHeight, new(1, 0), Theme.SpacingL, column =>
            {
                menu.txtAssemblingTime = column.AddTimer(SidePanelWidth - Theme.SpacingXL, hasRing: true);
                menu.hurryUpHCButton = column.AddCostButton("", name: "hurry up");
                menu.hurryUpAdButton = column.AddAdButton("", AdLocationIds.HurryAssembly);
            });
            (menu.managerTagProgress, menu.managerTagProgressValue) = AddDiscountTag(menu.assembleInProgressPanel.Object);
            menu.BuildGoldenOffer(root);
            menu.btSellItem = PlaceLowerLeftButton(root.AddActionButton(ButtonStyle.Secondary,
                new LocalizedText(TextTables.VehicleAssembly, "sell_frame"), menu.OpenSellFramePopup, ButtonWidth, name: "sell"));
            var back = root.AddActionButton(ButtonStyle.Navigation,
                new LocalizedText(TextTables.VehicleAssembly, "whole_view"), menu.GoBackToCarView, ButtonWidth, name: "whole view");
            back.Object.Add<BackButtonUI>(backButton => backButton.button = back.button);
            menu.btBackToCar = PlaceLowerLeftButton(back);
            var speech = root.AddWorkerSpeechBubble(CharacterType.DAREZEDIV);
            speech.Object.Add<LocalizedTextBinding>(binding =>
            {
                binding.TargetText = speech;
                binding.SetText(new LocalizedText(TextTables.VehicleAssembly, ASSEMBLING_CHARACTER_DIALOG));
            });

            // the speech bubble is on the left, because the middle of the hall's front has a sign
            speech.Object.Parent!.Rect!.AnchoredPosition = new(Theme.SpacingL + RoomHeaderFactory.HeaderHeight,
                -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingL);
            menu.speech = speech.Object.Parent!.AddFadeTransition();
            menu.sellPanel = AssemblePopupSell.Build(parent);
            menu.popUpGoldenOffer = PopUpGoldenOffer.Build(parent);
        });
    }

    /// <summary>Adds a tag with the manager's discount to the corner of a card.</summary>
    static (BaseTransition Tag, Text Value) AddDiscountTag(SceneObject card)
    {
        var tag = card.AddChild("discount").PinAt(Anchor.TopLeft, size: new(66, 28), offset: new(-14, 12));
        tag.AddBackground(Theme.RoundSign with { FillColour = Theme.GreenBottom });
        var value = tag.AddEmptyText(Theme.TextOnGlass with { FontSize = 16 });
        value.FillParent(2);
        return (tag.AddScaleTransition(), value);
    }

    /// <summary>Builds the button that shows the golden vehicle and opens its offer.</summary>
    void BuildGoldenOffer(SceneObject parent)
    {
        var tile = parent.AddChild("in gold").PinAt(Anchor.BottomLeft, size: new(GoldenOfferSize), offset: new(Theme.SpacingL));
        tile.Add<CachedUiLayer>();
        tile.Add<BoxGraphic>(static shape => shape.Style = goldenOfferStyle);
        goldenPicture = tile.AddEmptyPicture(GoldenOfferSize - 44);
        goldenPicture.PinAt(Anchor.Top, size: new(GoldenOfferSize - 36), offset: new(0, -4));
        tile.AddText(new LocalizedText(TextTables.VehicleAssembly, "golden_offer"), Theme.CreateTextOnColour(18, Theme.OrangeEdge))
            .PinAt(Anchor.Bottom, size: new(GoldenOfferSize - 12, 28), offset: new(0, 10));
        tile.Add<Button>(button => button.Clicked.Add(OpenGoldenOffer)).ScaleWhenTouched().AddClickSound();
        goldenOfferIcon = tile.AddScaleTransition();
    }

    static BaseTransition AddSidePanel(SceneObject parent, string name, float height, Vector2 anchor, float offsetY, Action<SceneObject> buildContent)
    {
        var card = parent.AddCard(Theme.NeutralEdge, new(SidePanelWidth, height), name: name)
            .PinAt(anchor, size: new(SidePanelWidth, height), offset: new(-Theme.SpacingL, offsetY));
        card.AddColumn(buildContent, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
        return card.AddFadeTransition();
    }

    static BaseTransition PlaceLowerLeftButton(ButtonUI button) =>
        button.Object.PinAt(Anchor.BottomLeft, size: new(ButtonWidth, Theme.ButtonHeight), offset: new(Theme.SpacingL)).AddFadeTransition();
}
