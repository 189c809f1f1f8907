namespace Vantor.UI;

/// <summary>A tile with one digit of an amount of money. If the amount is a loss, the tile is cracked and tilted.</summary>
public class AuctionResultNumber : Component
{
    public const int MaxTiltAngle = 7;

    public BoxGraphic background = null!;
    public BoxStyle normalImage = new(), damagedImage = new();
    public SceneObject[] cracks = [];
    public Text textMesh = null!;

    /// <summary>Cracks and tilts the tile at random, or repairs it.</summary>
    public void SetDamaged(bool damaged)
    {
        background.Style = damaged ? damagedImage : normalImage;

        // a damaged tile shows one of the cracks, an intact tile none of them
        const int noCrack = -1;
        var visibleCrack = damaged ? World.Random.Next(cracks.Length) : noCrack;
        for (var index = 0; index < cracks.Length; index++)
            cracks[index].SetActive(index == visibleCrack);

        var tiltAngle = damaged ? World.Random.Next(-MaxTiltAngle, MaxTiltAngle) : 0;
        Object.LocalEulerAngles = new(0, 0, tiltAngle);
    }

    static readonly BoxStyle normalStyle = new()
    {
        FillColour = Colour.FromHex("34496F"),
        GradientBottomColour = Colour.FromHex("1E2C4A"),
        CornerRadius = 14,
        BorderWidth = 3,
        BorderColour = Colour.FromHex("5F7AA8"),
        ShadowWidth = 10,
        ShadowOffset = 4,
    },
        damagedStyle = normalStyle with
        {
            FillColour = Colour.FromHex("6B3540"),
            GradientBottomColour = Colour.FromHex("3D1F29"),
            BorderColour = Colour.FromHex("B05A5A"),
        };

    public static readonly PooledTemplate<AuctionResultNumber> Template = new("digit", static parent =>
    {
        var root = parent.AddChild("digit").SetSize(width: 66, height: 88);
        root.Rect!.SizeDelta = new(66, 88);
        root.Add<CachedUiLayer>();
        var background = root.Add<BoxGraphic>(static shape => shape.Style = normalStyle);
        var text = root.AddEmptyText(Theme.TextOnGlass with { FontSize = 54, MinFontSize = 30 });
        text.FillParent();
        SceneObject[] cracks = [AddCrack(root, x: 14.4f, length: 36, degrees: -28), AddCrack(root, x: -9.6f, length: 50, degrees: 40)];
        return root.Add<AuctionResultNumber>(created =>
        {
            created.background = background;
            created.normalImage = normalStyle;
            created.damagedImage = damagedStyle;
            created.cracks = cracks;
            created.textMesh = text;
        });
    });

    static SceneObject AddCrack(SceneObject tile, float x, float length, float degrees)
    {
        var crack = tile.AddChild("crack").PinAt(Anchor.Centre, size: new(3, length), offset: new(x, 10));
        crack.Add<BoxGraphic>(static shape => shape.Style = new() { FillColour = Colour.FromHex("1A0D12"), CornerRadius = 2 });
        crack.LocalEulerAngles = new(0, 0, degrees);
        return crack;
    }
}

/// <summary>Shows an amount of money on tiles, one for each digit. The tiles count up or down to a new amount.</summary>
public class AuctionResultUpdatableValue : Component
{
    public SceneObject content = null!;
    public PooledTemplate<AuctionResultNumber> numberPrefab = AuctionResultNumber.Template;

    /// <summary>The smallest number of digits. Smaller amounts begin with zeros.</summary>
    public int minNumbers = 4;
    public Colour positiveColor = Colour.FromHex("FFD75E"), negativeColor = Colour.FromHex("FF8A7A");

    readonly List<AuctionResultNumber> tiles = [];

    /// <summary>The final amount. The displayed amount counts up or down to it.</summary>
    public int currentValue { get; private set; }

    /// <summary>The amount that is displayed at the moment, while it counts up or down to <see cref="currentValue"/>.</summary>
    public int displayedValue { get; private set; }

    protected override void OnCreated() => Reset();

    public void SetValue(int value) => currentValue = value;

    public void Reset()
    {
        currentValue = 0;
        ShowAmount(0);
    }

    /// <summary>Shows the final amount at once.</summary>
    public void FinishCounting()
    {
        if (displayedValue != currentValue)
            ShowAmount(currentValue);
    }

    /// <summary>Counts quickly at first, and slower near the final amount. It is reached after 30 frames at the latest.</summary>
    protected override void OnStep()
    {
        if (displayedValue == currentValue)
            return;

        var difference = currentValue - displayedValue;
        var smallestStep = MathF.Ceiling(MathF.Abs(currentValue) / 30f);
        var step = MathF.Max(MathF.Abs(difference) / 12f, smallestStep);
        var isAlmostReached = MathF.Abs(difference) <= step;
        if (isAlmostReached)
            ShowAmount(currentValue);
        else
            ShowAmount((int)(displayedValue + MathF.Sign(difference) * step));
    }

    /// <summary>Shows the icon of the currency on the first tile, and one character of the amount on each of the others.</summary>
    void ShowAmount(int value)
    {
        displayedValue = value;
        var isLoss = value < 0;

        // the digits begin with zeros if there are too few of them, and with a minus sign for a loss
        var characters = value.ToString($"D{minNumbers}", CultureInfo.InvariantCulture);
        var tileCount = 1 + characters.Length;
        if (tiles.Count != tileCount)
            ReplaceTiles(tileCount, areDamaged: isLoss);

        tiles[0].textMesh.Content = HelperConvertAndFormat.GetTextIcon(CurrencyType.SC);
        for (var index = 0; index < characters.Length; index++)
        {
            var text = tiles[index + 1].textMesh;
            text.Content = characters[index].ToString();
            text.Tint = isLoss ? negativeColor : Colour.White;
        }
    }

    void ReplaceTiles(int tileCount, bool areDamaged)
    {
        var tilePool = numberPrefab;
        tiles.ForEach(tile => tilePool.Return(tile));
        tiles.Clear();
        for (var index = 0; index < tileCount; index++)
        {
            var tile = tilePool.Take(content);
            tile.SetDamaged(areDamaged);
            tiles.Add(tile);
        }
    }
}
