namespace Vantor.Assemble;

partial class AssembleFrameAssemblingMenu
{
    const float SidePanelWidth = 316, LorePanelHeight = 128, LorePanelTop = 84, StartPanelHeight = 132,
        ProgressPanelHeight = 204, ButtonWidth = 190, RingSize = 168, GoldenOfferSize = 158;

    /// <summary>How much higher the list of parts is in a tall window.</summary>
    const float PartListLift = Theme.ButtonHeight + Theme.SpacingL;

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
        root.Add<TallWindowLayer>();
        return root.Add<AssembleFrameAssemblingMenu>(menu =>
        {
            menu.controller = controller;
            menu.BuildFocusRing(root);
            menu.BuildPartList(root);
            menu.BuildDescription(root);
            menu.BuildStartPanel(root);
            menu.BuildProgressPanel(root);
            menu.BuildGoldenOffer(root);
            menu.BuildLowerLeftButtons(root);
            menu.BuildSpeech(root);

            // these two popups are in front of the whole page
            menu.sellPanel = AssemblePopupSell.Build(parent);
            menu.popUpGoldenOffer = PopUpGoldenOffer.Build(parent);
        });
    }

    /// <summary>Builds the pulsating ring around the place of the selected part.</summary>
    void BuildFocusRing(SceneObject parent)
    {
        var ring = parent.AddChild("next part").PinAt(Anchor.Centre, size: new(RingSize));
        ring.AddBackground(Theme.SelectionFrame with { CornerRadius = RingSize / 2 });

        ring.Add<AutoScale>(static scale =>
        {
            scale.frequency = 6;
            scale.minMaxScale = new(0.92f, 1.06f);
        });
        focusRing = ring.AddFadeTransition();
    }

    void BuildPartList(SceneObject parent)
    {
        // the row is wide enough for five cells, and leaves space for the start button at its right
        var parts = parent.AddRow(spacing: Theme.SpacingM, name: "cells").AlignChildren(Anchor.Centre);
        parts.PinAt(Anchor.Bottom, size: new(760, AssemblePartCell.CellSize.Y), offset: new(-Theme.SpacingXL, Theme.SpacingL));

        // the enlarged row is as wide as a tall window, so the button at its left must be below it there
        parts.Add<TallWindowShift>(static shift => shift.Way = new(0, PartListLift));
        partsListHolder = parts.Add<UIListHolderComponent>();
        partsPainel = parts.AddFadeTransition();
    }

    /// <summary>Builds the panel with the name of the vehicle and a text about it.</summary>
    void BuildDescription(SceneObject parent)
    {
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + LorePanelTop;
        lorePanel = AddSidePanel(parent, "vehicle", LorePanelHeight, Anchor.TopRight, offsetY: -distanceFromTop, column =>
        {
            txtItemName = column.AddEmptyText(Theme.Heading);
            txtLore = column.AddEmptyText(Theme.Label with { FontSize = 16, MinFontSize = 13, Weight = FontWeight.Medium, Wraps = true });
            txtLore.Object.SetSize(height: 60);
        });
    }

    /// <summary>Builds the panel with which the player starts the assembly, when the vehicle has all parts.</summary>
    void BuildStartPanel(SceneObject parent)
    {
        startAssemblePanel = AddSidePanel(parent, "start", StartPanelHeight, Anchor.BottomRight, offsetY: Theme.SpacingL, column =>
        {
            column.AddRow(row =>
            {
                row.AddIcon("clock", 28);
                txtNecessaryTime = row.AddEmptyText(Theme.Number with { FontSize = 20 });
            }).AlignChildren(Anchor.Centre);
            startAssembleCostButton = column.AddCostButton("", name: "start");
        });
        startAssemblePanel.Object.Add<TallWindowShift>(static shift => shift.Way = new(0, PartListLift + AssemblePartCell.CellSize.Y + Theme.SpacingL));
        (managerTag, managerTagValue) = AddDiscountTag(startAssemblePanel.Object);
    }

    /// <summary>Builds the panel that is shown during the assembly: the remaining time, and the buttons that shorten it.</summary>
    void BuildProgressPanel(SceneObject parent)
    {
        assembleInProgressPanel = AddSidePanel(parent, "in progress", ProgressPanelHeight, Anchor.BottomRight, offsetY: Theme.SpacingL, column =>
        {
            txtAssemblingTime = column.AddTimer(SidePanelWidth - Theme.SpacingXL, hasRing: true);
            hurryUpHCButton = column.AddCostButton("", name: "hurry up");
            hurryUpAdButton = column.AddAdButton("", AdLocationIds.HurryAssembly);
        });
        (managerTagProgress, managerTagProgressValue) = AddDiscountTag(assembleInProgressPanel.Object);
    }

    /// <summary>Builds the button that sells the vehicle, and in the same place the one that ends the close-up of a part.</summary>
    void BuildLowerLeftButtons(SceneObject parent)
    {
        var sell = parent.AddActionButton(ButtonStyle.Secondary,
            new LocalizedText(TextTables.VehicleAssembly, "sell_frame"), OpenSellFramePopup, ButtonWidth, name: "sell");
        btSellItem = PlaceLowerLeftButton(sell);

        var back = parent.AddActionButton(ButtonStyle.Navigation,
            new LocalizedText(TextTables.VehicleAssembly, "whole_view"), GoBackToCarView, ButtonWidth, name: "whole view");
        back.Object.Add<BackButtonUI>(backButton => backButton.button = back.button);
        btBackToCar = PlaceLowerLeftButton(back);
    }

    /// <summary>Builds what the worker says during the assembly.</summary>
    void BuildSpeech(SceneObject parent)
    {
        var speechText = parent.AddWorkerSpeechBalloon(CharacterType.DAREZEDIV);
        speechText.Localize(new(TextTables.VehicleAssembly, ASSEMBLING_CHARACTER_DIALOG));

        // the balloon is below the page's header, because beside it, it would cover the sign on the hall's front
        const float headerBottom = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight;
        const float left = Theme.SpacingL + RoomHeaderFactory.HeaderHeight, top = headerBottom + Theme.SpacingL;
        var balloon = speechText.Object.Parent!;
        balloon.Rect!.AnchoredPosition = new(left, -top);
        speech = balloon.AddFadeTransition();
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

        // the picture of the vehicle, and a text below it
        const float pictureSize = GoldenOfferSize - 36, textWidth = GoldenOfferSize - 12;
        goldenPicture = tile.AddEmptyPicture(pictureSize);
        goldenPicture.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -4));
        tile.AddText(new LocalizedText(TextTables.VehicleAssembly, "golden_offer"), Theme.CreateTextOnColour(18, Theme.OrangeEdge))
            .PinAt(Anchor.Bottom, size: new(textWidth, 28), offset: new(0, 10));

        tile.Add<Button>(button => button.Clicked.Add(OpenGoldenOffer)).ScaleWhenTouched().AddClickSound();

        // UpdateStatus shows the button during the assembly
        goldenOfferIcon = tile.AddScaleTransition();
    }

    /// <summary>Adds a card at the right edge of the screen. Returns the transition that shows and hides it.</summary>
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
