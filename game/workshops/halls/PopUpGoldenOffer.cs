namespace Vantor.UI;

/// <summary>The popup that offers the golden version of a vehicle. A brush moves over the vehicle's picture and turns it to gold.</summary>
public sealed class PopUpGoldenOffer : Component
{
    const float PopupWidth = 560, PictureAreaHeight = 290, PictureSize = 250, BrushSize = 130, BrushSeconds = 1.5f;

    static readonly BoxStyle pictureAreaStyle =
        new() { FillColour = Colour.FromHex("4A3A63"), GradientBottomColour = Colour.FromHex("2C2344"), CornerRadius = 18 };

    public BaseTransition transition = null!;
    public Image plainImage = null!, itemImage = null!, brushImage = null!, glowImage = null!;
    public Text itemName = null!, netWorth = null!;
    public GoldenOfferIAPButton offerButton = null!;

    public static PopUpGoldenOffer Build(SceneObject parent) => parent.AddChild("golden offer").FillParent().Add<PopUpGoldenOffer>(popup =>
        popup.transition = popup.Object.AddDialog(new(TextTables.VehicleAssembly, "golden_title"), popup.BuildContent, PopupWidth, popup.ClosePopUp));

    void BuildContent(SceneObject panel)
    {
        BuildPictures(panel.AddChild("scene").SetSize(height: PictureAreaHeight));
        itemName = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        netWorth = panel.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        offerButton = panel.AddIAPButton<GoldenOfferIAPButton>(name: "gild");
    }

    /// <summary>Builds the picture of the plain vehicle, and in front of it the golden one, of which only a part is visible at first.</summary>
    void BuildPictures(SceneObject scene)
    {
        scene.AddBackground(pictureAreaStyle);
        const float glowSize = PictureSize * 1.5f;
        glowImage = scene.AddIcon("glow", glowSize);
        glowImage.PinAt(Anchor.Centre, size: new(glowSize));
        glowImage.Tint = Theme.GoldLight;

        plainImage = scene.AddEmptyPicture(PictureSize);
        plainImage.PinAt(Anchor.Centre, size: new(PictureSize));

        // the golden vehicle, which appears from left to right
        itemImage = scene.AddEmptyPicture(PictureSize);
        itemImage.PinAt(Anchor.Centre, size: new(PictureSize));
        itemImage.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Left };

        brushImage = scene.AddPicture(Icons.GetModelPicture("ware_gold_brush"), BrushSize);
        brushImage.PinAt(Anchor.Centre, size: new(BrushSize));
    }

    /// <summary>Opens the popup, which offers the golden version of the vehicle in one slot of a hall.</summary>
    public void FillInfo(FrameItemData frameData, string gameProductId, string playerBuildingId, int slotNumber)
    {
        var goldenVehicle = GameData.Items.GetItemById(frameData.goldItemId!)!.Data;
        plainImage.Picture = Icons.GetModelPicture(frameData.newItemId);
        itemImage.Picture = Icons.GetModelPicture(goldenVehicle.id);
        itemName.Content = goldenVehicle.GetItemName();
        netWorth.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "golden_networth"),
            HelperConvertAndFormat.FormatNumber(goldenVehicle.networth));

        offerButton.SetAssembleInfo(playerBuildingId, slotNumber);
        offerButton.FillIAPButton(gameProductId, onBuySuccessCallback: _ => transition.Hide());

        transition.Show();
        StartRoutine(nameof(AnimateBrush), AnimateBrush());
    }

    /// <summary>Moves the brush over the vehicle, which becomes golden from left to right.</summary>
    IEnumerator AnimateBrush()
    {
        ShowGoldenFraction(0);
        brushImage.Object.SetActive(true);
        yield return new WaitSeconds(0.5f);

        HelperCore.TriggerAudio("gold_brush");
        var startTime = World.Time.ScaledSeconds;
        var progress = 0f;
        while (progress < 1)
        {
            progress = MathF.Min(1, (float)(World.Time.ScaledSeconds - startTime) / BrushSeconds);
            ShowGoldenFraction(progress);
            yield return null;
        }

        brushImage.Object.SetActive(false);
        HelperCore.TriggerAudio("gold_shine");
        itemImage.Object.TweenRotationSwing(firstSwingDegrees: new(0, 0, 5), seconds: 0.6f);
    }

    /// <summary>Turns a part of the picture to gold, and moves the brush to the edge of this part.</summary>
    /// <param name="fraction">The golden part of the picture, from 0 to 1.</param>
    void ShowGoldenFraction(float fraction)
    {
        itemImage.FillFraction = fraction;
        glowImage.Object.LocalScale = new(fraction);

        var goldenEdgeX = (fraction - 0.5f) * PictureSize;
        var brushX = goldenEdgeX + BrushSize * 0.3f;
        brushImage.Object.Rect!.AnchoredPosition = new(brushX, GetBrushHeight(fraction));
    }

    /// <summary>Returns the brush's height on its way to the right. It makes nine strokes, down and up in turn.</summary>
    static float GetBrushHeight(float progress)
    {
        const float strokeCount = 9, strokeCentreY = 10, maxDistanceFromCentre = 60;
        return strokeCentreY + maxDistanceFromCentre * MathF.Cos(progress * strokeCount * MathF.PI);
    }

    public void ClosePopUp()
    {
        if (offerButton.IsBuying)
            return;

        StopRoutine(nameof(AnimateBrush));
        transition.Hide();
    }
}
