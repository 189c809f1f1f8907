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
        var scene = panel.AddChild("scene").SetSize(height: PictureAreaHeight);
        scene.AddBackground(pictureAreaStyle);
        glowImage = scene.AddIcon("glow", PictureSize * 1.5f);
        glowImage.PinAt(Anchor.Centre, size: new(PictureSize * 1.5f));
        glowImage.Tint = Theme.GoldLight;
        plainImage = scene.AddEmptyPicture(PictureSize);
        itemImage = scene.AddEmptyPicture(PictureSize);
        itemImage.Style = PictureStyle.Fit with { PartialFillDirection = FillDirection.Left };
        foreach (var vehicle in (Image[])[plainImage, itemImage])
            vehicle.PinAt(Anchor.Centre, size: new(PictureSize));
        brushImage = scene.AddPicture(Icons.GetPortrait("ware_gold_brush"), BrushSize);
        brushImage.PinAt(Anchor.Centre, size: new(BrushSize));
        itemName = panel.AddEmptyText(Theme.Heading with { Align = TextAlign.Centre });
        netWorth = panel.AddEmptyText(Theme.Label with { FontSize = 17, Align = TextAlign.Centre });
        offerButton = panel.AddIAPButton<GoldenOfferIAPButton>(name: "gild");
    }

    public void FillInfo(FrameItemData frameData, string gameProductId, string playerBuildingId, int slotNumber)
    {
        var goldenVehicle = GameData.Items.GetItemById(frameData.goldItemId!)!.Data;
        (plainImage.Picture, itemImage.Picture) = (Icons.GetPortrait(frameData.newItemId), Icons.GetPortrait(goldenVehicle.id));
        itemName.Content = goldenVehicle.GetItemName();
        netWorth.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.VehicleAssembly, "golden_networth"),
            HelperConvertAndFormat.FormatNumber(goldenVehicle.networth));
        offerButton.SetAssembleInfo(playerBuildingId, slotNumber);
        offerButton.FillIAPButton(gameProductId, _ => transition.DoTween(false));
        transition.DoTween(true);
        StartRoutine("paint", AnimateBrush());
    }

    IEnumerator AnimateBrush()
    {
        ShowGoldenFraction(0);
        brushImage.Object.SetActive(true);
        yield return new WaitSeconds(0.5f);
        HelperCore.TriggerAudio("gold_brush");
        for (var (progress, startTime) = (0f, World.Time.ScaledSeconds); progress < 1;)
        {
            progress = MathF.Min(1, (float)(World.Time.ScaledSeconds - startTime) / BrushSeconds);
            ShowGoldenFraction(progress);
            yield return null;
        }

        brushImage.Object.SetActive(false);
        HelperCore.TriggerAudio("gold_shine");
        itemImage.Object.TweenRotationSwing(new(0, 0, 5), 0.6f);
    }

    /// <summary>Turns a part of the picture to gold, and moves the brush to the edge of this part.</summary>
    /// <param name="fraction">The golden part of the picture, from 0 to 1.</param>
    void ShowGoldenFraction(float fraction)
    {
        itemImage.FillFraction = fraction;
        glowImage.Object.LocalScale = new(fraction);
        brushImage.Object.Rect!.AnchoredPosition = new((fraction - 0.5f) * PictureSize + BrushSize * 0.3f, 10 + 60 * MathF.Cos(fraction * 9 * MathF.PI));
    }

    public void ClosePopUp()
    {
        if (!offerButton.IsBuying)
            transition.DoTween(false);
    }
}
