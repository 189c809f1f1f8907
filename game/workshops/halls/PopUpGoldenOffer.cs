namespace Vantor.UI;

/// <summary>The popup that offers the golden version of a vehicle. A brush moves over the vehicle's picture and turns it to gold.</summary>
public sealed class PopUpGoldenOffer : Component
{
    const float Width = 560, Height = 290, PictureSize = 250, BrushSize = 130, BrushSeconds = 1.5f;

    static readonly BoxStyle ground = new() { Fill = Colour.FromHex("4A3A63"), FillBelow = Colour.FromHex("2C2344"), Radius = 18 };

    public BaseTransition transition = null!;
    public Image plainImage = null!, itemImage = null!, brush = null!, shine = null!;
    public Text itemName = null!, netWorth = null!;
    public GoldenOfferIAPButton offerButton = null!;

    public static PopUpGoldenOffer Build(SceneObject parent) => parent.Child("golden offer").FillParent().Add<PopUpGoldenOffer>(popup =>
        popup.transition = popup.Object.Dialog(new(Texts.Assemble, "golden_title"), popup.Fill, Width, popup.ClosePopUp));

    void Fill(SceneObject panel)
    {
        var scene = panel.Child("scene").SetSize(height: Height);
        scene.AddBackground(ground);
        shine = scene.Icon("glow", PictureSize * 1.5f);
        shine.Object.PinAt(new(0.5f), new(PictureSize * 1.5f));
        shine.Tint = Theme.GoldLight;
        plainImage = scene.Picture(null, PictureSize);
        itemImage = scene.Picture(null, PictureSize);
        itemImage.Style = PictureStyle.Fit with { FillDirection = FillDirection.Left };
        foreach (var vehicle in (Image[])[plainImage, itemImage])
            vehicle.Object.PinAt(new(0.5f), new(PictureSize));
        brush = scene.Picture(Icons.Portrait("ware_gold_brush"), BrushSize);
        brush.Object.PinAt(new(0.5f), new(BrushSize));
        itemName = panel.Text("", Theme.Heading with { Align = TextAlign.Centre });
        netWorth = panel.Text("", Theme.Label with { Size = 17, Align = TextAlign.Centre });
        offerButton = panel.IAPButton<GoldenOfferIAPButton>(name: "gild");
    }

    public void FillInfo(FrameItemData frameData, string gameProductId, string playerBuildingId, int slotNumber)
    {
        var goldenVehicle = DataContainers.Get<DatabaseItemsScriptable>().GetItemById(frameData.goldItemId!)!.Data;
        (plainImage.Picture, itemImage.Picture) = (Icons.Portrait(frameData.newItemId), Icons.Portrait(goldenVehicle.id));
        itemName.Content = goldenVehicle.GetItemName();
        netWorth.Content = TextFormat.Fill(StringTables.Get(Texts.Assemble, "golden_networth"), HelperConvertAndFormat.FormatNumber(goldenVehicle.networth));
        offerButton.SetAssembleInfo(playerBuildingId, slotNumber);
        offerButton.FillIAPButton(gameProductId, _ => transition.DoTween(false));
        transition.DoTween(true);
        StartRoutine("paint", Paint());
    }

    IEnumerator Paint()
    {
        ShowGoldenShare(0);
        brush.Object.SetActive(true);
        yield return new WaitSeconds(0.5f);
        HelperCore.TriggerAudio("gold_brush");
        for (var (progress, startTime) = (0f, World.Time.Now); progress < 1;)
        {
            progress = MathF.Min(1, (float)(World.Time.Now - startTime) / BrushSeconds);
            ShowGoldenShare(progress);
            yield return null;
        }
        brush.Object.SetActive(false);
        HelperCore.TriggerAudio("gold_shine");
        itemImage.Object.TweenPunch(new(0, 0, 5), 0.6f);
    }

    /// <summary>Turns a part of the picture to gold, and moves the brush to the edge of this part.</summary>
    /// <param name="fraction">The golden part of the picture, from 0 to 1.</param>
    void ShowGoldenShare(float fraction)
    {
        itemImage.Fill = fraction;
        shine.Object.LocalScale = new(fraction);
        brush.Object.Rect!.AnchoredPosition = new((fraction - 0.5f) * PictureSize + BrushSize * 0.3f, 10 + 60 * MathF.Cos(fraction * 9 * MathF.PI));
    }

    public void ClosePopUp()
    {
        if (!offerButton.IsBuying)
            transition.DoTween(false);
    }
}
