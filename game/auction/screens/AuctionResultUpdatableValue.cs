namespace Vantor.UI;

/// <summary>One tile of a counter. For a loss, it is cracked and tilted.</summary>
public class AuctionResultNumber : Component
{
    public const int MaxTiltAngle = 7;

    public BoxGraphic background = null!;
    public BoxStyle normalImage = new(), damagedImage = new();
    public SceneObject[] cracks = [];
    public Text textMesh = null!;

    public void SetDamaged(bool damaged)
    {
        background.Style = damaged ? damagedImage : normalImage;
        var crack = damaged ? World.Random.Next(cracks.Length) : -1;
        for (var index = 0; index < cracks.Length; index++)
            cracks[index].SetActive(index == crack);
        Object.LocalAngles = new(0, 0, damaged ? World.Random.Next(-MaxTiltAngle, MaxTiltAngle) : 0);
    }

    static readonly BoxStyle tile = new()
    {
        Fill = Colour.FromHex("34496F"),
        FillBelow = Colour.FromHex("1E2C4A"),
        Radius = 14,
        Border = 3,
        BorderColour = Colour.FromHex("5F7AA8"),
        Shadow = 10,
        ShadowDrop = 4,
    },
        cracked = tile with { Fill = Colour.FromHex("6B3540"), FillBelow = Colour.FromHex("3D1F29"), BorderColour = Colour.FromHex("B05A5A") };

    public static readonly PooledTemplate<AuctionResultNumber> Template = new("digit", static parent =>
    {
        var home = parent.Child("digit").SetSize(66, 88);
        home.Rect!.SizeDelta = new(66, 88);
        home.Add<TextureLayer>();
        var ground = home.Add<BoxGraphic>(static shape => shape.Style = tile);
        var text = home.Text("", Theme.TextOnGlass with { Size = 54, MinSize = 30 });
        text.Object.FillParent();
        SceneObject[] cracks = [Crack(24, 36, -28), Crack(-16, 50, 40)];
        return home.Add<AuctionResultNumber>(one =>
        {
            one.background = ground;
            one.normalImage = tile;
            one.damagedImage = cracked;
            one.cracks = cracks;
            one.textMesh = text;
        });

        SceneObject Crack(float x, float length, float degrees)
        {
            var crack = home.Child("crack").PinAt(new(0.5f), new(3, length), new(x * 0.6f, 10));
            crack.Add<BoxGraphic>(static shape => shape.Style = new() { Fill = Colour.FromHex("1A0D12"), Radius = 2 });
            crack.LocalAngles = new(0, 0, degrees);
            return crack;
        }
    });
}

/// <summary>An amount of money on tiles, which counts up or down to a new value.</summary>
public class AuctionResultUpdatableValue : Component
{
    public SceneObject content = null!;
    public PooledTemplate<AuctionResultNumber> numberPrefab = AuctionResultNumber.Template;
    public int minNumbers = 4;
    public Colour positiveColor = Colour.FromHex("FFD75E"), negativeColor = Colour.FromHex("FF8A7A");

    readonly List<AuctionResultNumber> tiles = [];

    /// <summary>The value to which the tiles count, and the one that they show now.</summary>
    public int currentValue { get; private set; }
    public int displayedValue { get; private set; }

    protected override void OnCreated() => Reset();

    public void SetValue(int value) => currentValue = value;

    public void Reset()
    {
        currentValue = 0;
        Show(0);
    }

    protected override void OnStep()
    {
        if (displayedValue == currentValue)
            return;
        var left = currentValue - displayedValue;
        var step = MathF.Max(MathF.Abs(left) / 20f, 1);
        Show(MathF.Abs(left) <= step ? currentValue : (int)(displayedValue + MathF.Sign(left) * step));
    }

    void Show(int value)
    {
        displayedValue = value;
        var text = value.ToString($"D{minNumbers}", CultureInfo.InvariantCulture);
        if (tiles.Count != text.Length + 1)
        {
            tiles.ForEach(tile => numberPrefab.Return(tile));
            tiles.Clear();
            for (var tile = 0; tile <= text.Length; tile++)
            {
                tiles.Add(numberPrefab.Take(content));
                tiles[^1].SetDamaged(value < 0);
            }
        }
        tiles[0].textMesh.Content = HelperConvertAndFormat.GetTextIcon(CurrencyType.SC);
        for (var tile = 1; tile < tiles.Count; tile++)
        {
            tiles[tile].textMesh.Content = text[tile - 1].ToString();
            tiles[tile].textMesh.Tint = value < 0 ? negativeColor : Colour.White;
        }
    }
}
