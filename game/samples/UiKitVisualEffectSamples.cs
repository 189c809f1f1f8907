using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section with decorations on the sample page of the interface kit.</summary>
static class UiKitVisualEffectSamples
{
    public static void Build(SceneObject panel)
    {
        var stage = panel.AddChild("stage").SetSize(height: 130);
        stage.Add<BoxGraphic>(static shape => shape.Style = Theme.CurtainTeal);
        stage.Add<ClipMask>();
        stage.AddMovingPattern("star", tileCounts: new(9, 2.2f), tint: new(1, 1, 1, 0.35f));

        // the slider changes the width of the red shadows at the left and right edges of the stage
        var edgeShadows = stage.AddVignette();
        panel.AddSlider(value: 0, onChanged: intensity => edgeShadows.SetIntensity(intensity));

        AddCardsWithEffects(panel, stage);
        AddItemTabs(panel);
    }

    /// <summary>Adds a card with a switch that greys it out, and a second card that plays an effect on the stage when it is tapped.</summary>
    static void AddCardsWithEffects(SceneObject panel, SceneObject stage)
    {
        var row = panel.AddRow().CentreChildrenVertically();
        var cardSize = new Vector2(96, 112);
        var radioCard = row.AddCard(Theme.NeutralEdge, cardSize, static card => AddItemPicture(card, "table_radio"));
        var radioGraphics = radioCard.Add<MaskableGraphicGroup>();
        row.AddToggle(GetUiKitText("in_stock"), isOn: true, onChanged: GreyOutUnlessInStock);

        row.AddPictureButton(cardSize, static card => AddItemPicture(card, "royal_crown"), onClick: PlayRingOnStage);

        void GreyOutUnlessInStock(bool isInStock) => radioGraphics.SetActiveGraphic(enable: isInStock);

        void PlayRingOnStage() => stage.PlayRingEffect(stage.Position, Theme.Orange);
    }

    static void AddItemPicture(SceneObject card, string pictureName) =>
        card.AddPicture(Icons.GetModelPicture(pictureName), 84).PinAt(Anchor.Centre, size: new(84), offset: new(0, 2));

    /// <summary>Creates a row of tabs, each with the picture of one item. Below them, the selected item turns as a 3D model.</summary>
    static void AddItemTabs(SceneObject panel)
    {
        const int tabCount = 5, indexOfHiddenItem = 3;
        var tabs = panel.AddItemTabs(tabCount);
        var model = panel.AddSunkenPanel(height: 170).AddTurningItemModel(size: 160);
        model.PinAt(Anchor.Centre, size: new(160));

        // takes every seventh item of the game. One of the tabs shows only the dark outline of its item
        var items = GameData.Items.items.Where(static (_, index) => index % 7 == 0).Take(tabCount).ToArray();
        for (var index = 0; index < tabCount; index++)
        {
            var tab = (TabItemIcon)tabs.tabs[index];
            tab.LoadIcon(items[index].Data, hideItem: index == indexOfHiddenItem).Forget();
        }

        tabs.onSelectTabChange.Add(tab => model.LoadItem3D(items[tabs.GetTabIndex(tab)].Data.id).Forget());
    }
}
