namespace Vantor;

/// <summary>
/// The scrapyard's machine: a belt moves an item into a press, which makes it flatter with each blow. Then tools and bricks fall into a crate.
/// </summary>
public sealed class ScrapPressMachine : WorkshopMachine
{
    const float SecondsBetweenBlows = 1.6f, FallFraction = 0.14f, RestFraction = 0.2f, MinHeightFraction = 0.3f, PlateTopPosition = 1.3f;

    /// <summary>The x coordinate at which an item is put on the conveyor belt. At 0, the item is in the press.</summary>
    const float BeltStart = -0.96f;

    /// <summary>The x coordinate at the end of the conveyor belt, where the pressed item falls apart. At 0, the item is in the press.</summary>
    const float BeltEnd = 0.66f;

    const float BeltSeconds = 1.5f, LeaveSeconds = 0.45f, FallApartSeconds = 0.2f, PlateRiseSeconds = 0.3f, SlatWidth = 0.1f;

    const int PiecesPerMaterial = 4;
    const float PieceDropSeconds = 0.3f, SecondsBetweenPieces = 0.11f;

    /// <summary>The end of the conveyor belt, relative to the crate.</summary>
    static readonly Vector3 beltEndAboveCrate = new(-0.32f, 0.72f, -0.1f);

    static readonly Vector3 hiddenScale = new(0.0001f);

    static readonly ParticleStyle dustStyle = ParticleStyle.Smoke with
    {
        ModelName = "dust_piece",
        ParticlesAtStart = 7,
        ParticlesPerSecond = 0,
        MaxParticleCount = 14,
        LifetimeSeconds = 0.8f,
        StartArea = new(0.7f, 0.05f, 0.5f),
        Speed = new(0, 0.35f, 0.3f),
        SpeedSpread = new(0.9f, 0.2f, 0.5f),
        SizeOverTime = new(0.5f, 1.1f, 0),
    };

    /// <summary>The pieces of each material that can be in the crate, with their positions.</summary>
    readonly Dictionary<CurrencyType, (SceneObject Piece, Vector3 RestPosition)[]> pieces = [];
    SceneObject pressPlate = null!, belt = null!;
    ParticleEffect blowEffect = null!, fallApartEffect = null!;
    Vector3 itemScale;
    float itemHeight;
    int lastBlowCount = -1;

    /// <summary>True in the moment in which the press comes down.</summary>
    bool isStriking;

    /// <summary>True when the work has just finished. ShowMaterialsInCrate then lets the pieces fall into the crate.</summary>
    bool arePiecesFalling;

    protected override string ModelName => "scrap_machine";

    public override bool CanNoiseBegin => isStriking;

    protected override float ItemSize => 0.74f;

    protected override bool IsHoodAlwaysShown => true;

    protected override void OnCreated()
    {
        base.OnCreated();
        pressPlate = GetMachinePart("ram");
        belt = GetMachinePart("belt");
        blowEffect = AddEffect(dustStyle, height: 0.05f);
        fallApartEffect = AddEffect(dustStyle);
        fallApartEffect.Object.LocalPosition = new(BeltEnd, 0.05f, 0.1f);
        pieces[CurrencyType.TOOL] = FindPieces(CurrencyType.TOOL);
        pieces[CurrencyType.BRICK] = FindPieces(CurrencyType.BRICK);
    }

    /// <summary>Returns the pieces of a material in the crate, such as "tool1" and "tool2". The crate is a part of the hood's model.</summary>
    (SceneObject Piece, Vector3 RestPosition)[] FindPieces(CurrencyType material)
    {
        var materialPieces = new (SceneObject Piece, Vector3 RestPosition)[PiecesPerMaterial];
        for (var index = 0; index < PiecesPerMaterial; index++)
        {
            var piece = GetHoodPart($"{material}{index + 1}".ToLowerInvariant());
            materialPieces[index] = (piece, piece.LocalPosition);
        }

        return materialPieces;
    }

    /// <summary>Remembers the size of the new item before it is pressed, and shows whether the item is broken or dirty.</summary>
    protected override void OnItemAdded(RuntimeItemData item)
    {
        var itemModel = ItemModel!;
        itemScale = itemModel.Object.LocalScale;

        // the item stands on the belt, so its highest point is its height
        itemHeight = itemModel.Model.Bounds.Max.Y * itemScale.Y;
        itemModel.Look = item.state switch
        {
            ItemState.BROKEN => ModelLook.Broken,
            ItemState.DIRTY => ModelLook.Dirty,
            _ => ModelLook.Normal,
        };
    }

    /// <summary>Moves the item on the belt into the press. After that, the press makes it flatter with each blow.</summary>
    protected override void ShowProgress(float progress)
    {
        // the item moves from BeltStart to 0, where the press is
        var beltProgress = Ease.QuadInOut.GetProgress(MathF.Min(1, WorkedSeconds / BeltSeconds));
        MoveItemOnBelt(x: BeltStart * (1 - beltProgress));

        var isInPress = beltProgress >= 1;
        if (isInPress)
            PressItemRepeatedly(workProgress: progress);
    }

    /// <summary>Raises the press and lets it fall on the item, again and again. The item becomes flatter with each blow.</summary>
    void PressItemRepeatedly(float workProgress)
    {
        var (blowCount, progressToNextBlow) = GetBlowCountAndProgress();
        var raisedFraction = GetRaisedFraction(phase: progressToNextBlow, RestFraction, FallFraction);
        var heightFraction = Maths.Lerp(1, MinHeightFraction, workProgress);
        MovePressPlate(raisedFraction, currentItemHeight: itemHeight * heightFraction);

        var hasJustHitItem = blowCount > 0 && blowCount != lastBlowCount;

        // false when the player has just entered the scrapyard, because the press can then be at any height
        isStriking = hasJustHitItem && blowCount == lastBlowCount + 1;
        lastBlowCount = blowCount;
        if (hasJustHitItem)
            PressItem(ItemModel!, heightFraction);
    }

    /// <summary>Returns how often the press has hit the item, and how far it is on the way to the next blow, from 0 to 1.</summary>
    (int BlowCount, float ProgressToNextBlow) GetBlowCountAndProgress()
    {
        var cyclesSinceArrival = (WorkedSeconds - BeltSeconds) / SecondsBetweenBlows;

        // the press is already raised when the item arrives, so it only has to fall for the first blow
        var blows = cyclesSinceArrival + 1 - FallFraction;
        return ((int)blows, blows % 1);
    }

    void MoveItemOnBelt(float x)
    {
        ItemModel!.Object.LocalPosition = new(x, 0, 0);

        // all slats of the belt look the same, so it only has to move by the width of one slat
        belt.LocalPosition = belt.LocalPosition with { X = x % SlatWidth };
    }

    /// <param name="raisedFraction">0 if the plate lies on the item, and 1 at its highest position.</param>
    void MovePressPlate(float raisedFraction, float currentItemHeight)
    {
        var topOfItem = ItemParent.LocalPosition.Y + currentItemHeight;
        var lowestPosition = MathF.Min(topOfItem, PlateTopPosition);
        pressPlate.LocalPosition = new(0, Maths.Lerp(lowestPosition, PlateTopPosition, raisedFraction), 0);
    }

    /// <summary>Makes the item flatter and a little wider.</summary>
    /// <param name="heightFraction">The new height, as a fraction of the item's original height.</param>
    void PressItem(ModelView itemModel, float heightFraction)
    {
        var widthFactor = 1 + (1 - heightFraction) * 0.22f;
        itemModel.Object.LocalScale = itemScale * new Vector3(widthFactor, heightFraction, widthFactor);
        blowEffect.Play();
        Object.TweenPositionShake(seconds: 0.18f, maxOffset: new(0, 0.022f, 0), joltsPerSecond: 12);
    }

    /// <summary>Raises the press. If the work has just finished, moves the flat item to the end of the belt, where it falls apart.</summary>
    protected override void OnStateChanged(bool hasJustFinished)
    {
        pressPlate.TweenLocalPosition(new(0, PlateTopPosition, 0), PlateRiseSeconds, Ease.QuadOut);
        arePiecesFalling = hasJustFinished;
        if (!hasJustFinished || ItemModel is null)
            return;

        // flattens the item completely, because the player may have paid to skip the rest of the work
        PressItem(ItemModel, MinHeightFraction);

        // the pieces fall into the crate as soon as the item has become invisibly small
        ItemModel.Object.TweenValue(static () => 0, BeltEnd, MoveItemOnBelt, LeaveSeconds, Ease.QuadIn);
        ItemModel.Object.TweenScale(hiddenScale, FallApartSeconds, Ease.QuadIn, delay: LeaveSeconds - FallApartSeconds);
        CallLater(LeaveSeconds - FallApartSeconds, fallApartEffect.Play);
    }

    /// <summary>Shows the materials that the player can collect as pieces in the crate. If the work has just finished, the pieces fall into it.</summary>
    public void ShowMaterialsInCrate(int toolAmount, int brickAmount)
    {
        // the first piece that falls is a tool, the second one a brick, and so on
        ShowPieces(CurrencyType.TOOL, toolAmount, firstFallNumber: 0);
        ShowPieces(CurrencyType.BRICK, brickAmount, firstFallNumber: 1);
        arePiecesFalling = false;
    }

    /// <summary>Shows one piece for each unit of a material, but at most PiecesPerMaterial pieces.</summary>
    void ShowPieces(CurrencyType material, int amount, int firstFallNumber)
    {
        for (var index = 0; index < PiecesPerMaterial; index++)
        {
            var (piece, restPosition) = pieces[material][index];
            var isInCrate = index < amount;
            World.Tweens.Kill(piece);
            piece.LocalScale = isInCrate ? Vector3.One : hiddenScale;
            piece.LocalPosition = restPosition;

            // tools and bricks fall in turn, starting when the item has left the belt
            var fallNumber = index * 2 + firstFallNumber;
            if (isInCrate && arePiecesFalling)
                DropPiece(piece, restPosition, delaySeconds: LeaveSeconds + fallNumber * SecondsBetweenPieces);
        }
    }

    /// <summary>Lets a piece appear at the end of the belt and fall into the crate.</summary>
    static void DropPiece(SceneObject piece, Vector3 restPosition, float delaySeconds)
    {
        piece.LocalPosition = beltEndAboveCrate;
        piece.LocalScale = hiddenScale;
        piece.TweenScale(Vector3.One, 0.08f, delay: delaySeconds);
        piece.TweenLocalPosition(restPosition, PieceDropSeconds, Ease.QuadIn, delay: delaySeconds);
    }
}
