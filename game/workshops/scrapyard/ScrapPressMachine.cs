namespace Vantor;

/// <summary>
/// The scrapyard's machine: a belt moves an item into a press, which makes it flatter with each blow. The flat item falls into a crate, and becomes tools and
/// bricks there.
/// </summary>
public sealed class ScrapPressMachine : WorkshopMachine
{
    const float SecondsBetweenBlows = 1.6f, FallFraction = 0.14f, RestFraction = 0.2f;

    /// <summary>The height of the raised plate.</summary>
    const float RaisedPlateHeight = 1.3f;

    /// <summary>The heights that an item has after the first and after the last blow, as fractions of its original height.</summary>
    const float HeightAfterFirstBlow = 0.6f, MinHeightFraction = 0.3f;

    /// <summary>The time in which the press falls for the last blow when the work is finished, and the time for which it then rests.</summary>
    const float LastFallSeconds = 0.16f, LastRestSeconds = 0.14f, LastBlowSeconds = LastFallSeconds + LastRestSeconds;

    /// <summary>The x coordinate at which an item is put on the conveyor belt. At 0, the item is in the press.</summary>
    const float BeltStart = -0.96f;

    /// <summary>The x coordinate at the end of the conveyor belt, where the pressed item falls into the crate. At 0, the item is in the press.</summary>
    const float BeltEnd = 0.66f;

    /// <summary>The time in which the belt moves a new item into the press, in seconds.</summary>
    public const float BeltSeconds = 1.3f;

    const float LeaveSeconds = 0.35f, FallSeconds = 0.3f, PlateRiseSeconds = 0.3f, SlatWidth = 0.1f;

    /// <summary>The time from the end of the work until the pressed item lies in the crate.</summary>
    const float SecondsUntilPieces = LastBlowSeconds + LeaveSeconds + FallSeconds;

    const int PiecesPerMaterial = 4;
    const float PieceJumpSeconds = 0.9f, SecondsBetweenPieces = 0.12f;

    /// <summary>The size of the pressed item in the crate, as a fraction of its size on the belt.</summary>
    const float SizeInCrate = 0.5f;

    /// <summary>How much larger the pieces are in the crate than in its model, and how much higher they lie. The player sees them above its edge.</summary>
    const float PieceScale = 1.9f, PileHeightFactor = 1.5f;

    /// <summary>The time in which the pieces of a collected material leave the crate.</summary>
    const float PieceLeaveSeconds = 0.35f;

    /// <summary>The height of the crate's floor, from which the pieces rise.</summary>
    const float CrateFloor = 0.2f;

    /// <summary>The middle of the crate, relative to the item in the press.</summary>
    static readonly Vector3 crateFromPress = new(1.02f, -0.36f, 0.1f);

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
    ParticleEffect blowEffect = null!, crateEffect = null!;
    Vector3 itemScale;
    float itemHeight;

    /// <summary>The height that the item has since the last blow, as a fraction of its original height.</summary>
    float pressedFraction = 1;

    /// <summary>The height to which the next blow presses the item, as a fraction of its original height.</summary>
    float nextPressedFraction = HeightAfterFirstBlow;
    int lastBlowCount = -1;

    /// <summary>How many tools and bricks the crate shows. Null before it was filled for the first time.</summary>
    (int ToolAmount, int BrickAmount)? shownMaterials;

    /// <summary>True in the moment in which the press comes down.</summary>
    bool isStriking;

    /// <summary>True when the work has just finished. ShowMaterialsInCrate then lets the pieces rise in the crate.</summary>
    bool arePiecesRising;

    protected override string ModelName => "scrap_machine";

    public override bool CanNoiseBegin => isStriking;

    protected override float ItemSize => 0.74f;

    protected override Vector3 NewItemPosition => new(BeltStart, 0, 0);

    public override bool IsHoodAlwaysShown => true;

    /// <summary>The time until the first pieces rise in the crate.</summary>
    public override float SecondsUntilResult => SecondsUntilPieces;

    /// <summary>The place of the materials in the crate.</summary>
    public Vector3 CratePosition => ItemParent.Position + crateFromPress;

    protected override void OnCreated()
    {
        base.OnCreated();
        pressPlate = GetMachinePart("ram");
        belt = GetMachinePart("belt");
        blowEffect = AddEffect(dustStyle, height: 0.05f);
        crateEffect = AddEffect(dustStyle);
        crateEffect.Object.LocalPosition = crateFromPress + new Vector3(0, 0.2f, 0.1f);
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
            materialPieces[index] = (piece, piece.LocalPosition * new Vector3(1, PileHeightFactor, 1));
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
        pressedFraction = 1;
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
        var beltProgress = MathF.Min(1, WorkedSeconds / BeltSeconds);
        MoveItemOnBelt(x: BeltStart * (1 - beltProgress));

        var isInPress = beltProgress >= 1;
        if (isInPress)
            PressItemRepeatedly(workProgress: progress);
    }

    /// <summary>Raises the press and lets it fall on the item, again and again. The item becomes flatter with each blow.</summary>
    void PressItemRepeatedly(float workProgress)
    {
        var (blowCount, progressToNextBlow) = GetBlowCountAndProgress();

        // when the player enters the scrapyard, the item may have got several blows since the last visit. But the noise must wait for the next blow
        var isNewBlow = blowCount > 0 && blowCount != lastBlowCount;
        isStriking = isNewBlow && blowCount == lastBlowCount + 1;
        lastBlowCount = blowCount;
        nextPressedFraction = Maths.Lerp(HeightAfterFirstBlow, MinHeightFraction, workProgress);
        if (isNewBlow)
            HitItem();

        var raisedFraction = GetRaisedFraction(phase: progressToNextBlow, RestFraction, FallFraction);
        MovePressPlate(raisedFraction);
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
        ItemModel?.Object.LocalPosition = new(x, 0, 0);

        // all slats of the belt look the same, so it only has to move by the width of one slat
        belt.LocalPosition = belt.LocalPosition with { X = x % SlatWidth };
    }

    /// <summary>Moves the plate of the press, which squeezes the item below it.</summary>
    /// <param name="raisedFraction">0 at the plate's lowest position, and 1 at its highest one.</param>
    void MovePressPlate(float raisedFraction)
    {
        // at its lowest position, the plate lies on the pressed item. If the item is higher than the raised plate, the plate stays where it is
        var beltHeight = ItemParent.LocalPosition.Y;
        var lowestPlateHeight = MathF.Min(beltHeight + itemHeight * nextPressedFraction, RaisedPlateHeight);
        var plateHeight = Maths.Lerp(lowestPlateHeight, RaisedPlateHeight, raisedFraction);
        pressPlate.LocalPosition = new(0, plateHeight, 0);

        // the item stays as flat as it is when the plate rises
        var fractionBelowPlate = (plateHeight - beltHeight) / itemHeight;
        ShowItemHeight(MathF.Min(pressedFraction, fractionBelowPlate));
    }

    /// <summary>Makes the item flatter and a little wider.</summary>
    /// <param name="heightFraction">The new height, as a fraction of the item's original height.</param>
    void ShowItemHeight(float heightFraction)
    {
        var widthFactor = 1 + (1 - heightFraction) * 0.22f;
        ItemModel?.Object.LocalScale = itemScale * new Vector3(widthFactor, heightFraction, widthFactor);
    }

    /// <summary>Lets the press hit the item, which stays flatter from now on.</summary>
    void HitItem()
    {
        pressedFraction = nextPressedFraction;
        blowEffect.Play();
        Object.TweenPositionShake(seconds: 0.18f, maxOffset: new(0, 0.022f, 0), joltsPerSecond: 12);
    }

    /// <summary>Raises the press. If the work has just finished, the press first hits the item for the last time.</summary>
    protected override void OnStateChanged(bool hasJustFinished)
    {
        World.Tweens.Kill(pressPlate);
        arePiecesRising = hasJustFinished;
        if (hasJustFinished && ItemModel is { } itemModel)
            StrikeLastBlow(itemModel.Object);
        else
            RaisePressPlate(delaySeconds: 0);
    }

    void RaisePressPlate(float delaySeconds) =>
        pressPlate.TweenLocalPosition(new(0, RaisedPlateHeight, 0), PlateRiseSeconds, Ease.QuadOut, delaySeconds);

    /// <summary>Flattens the item completely, because the player may have paid to skip the rest of the work. Then moves it to the end of the belt, from which
    /// it falls into the crate.</summary>
    void StrikeLastBlow(SceneObject item)
    {
        World.Tweens.Kill(item);

        // the item may still be on its way to the press
        var itemX = item.LocalPosition.X;
        item.TweenValue(() => itemX, to: 0, MoveItemOnBelt, LastFallSeconds);
        DropPressPlate();
        MoveItemIntoCrate(item);
    }

    /// <summary>Lets the plate fall from its current position, and press the item to its final height.</summary>
    void DropPressPlate()
    {
        nextPressedFraction = MinHeightFraction;
        var beltHeight = ItemParent.LocalPosition.Y;
        var raisedFraction = (pressPlate.LocalPosition.Y - beltHeight) / (RaisedPlateHeight - beltHeight);
        pressPlate.TweenValue(() => raisedFraction, to: 0, MovePressPlate, LastFallSeconds, Ease.QuadIn).OnEnd = () =>
        {
            HitItem();
            ShowItemHeight(MinHeightFraction);
            RaisePressPlate(delaySeconds: LastRestSeconds);
        };
    }

    /// <summary>Moves the flat item to the end of the belt after the last blow, and lets it fall into the crate. It disappears there.</summary>
    void MoveItemIntoCrate(SceneObject item)
    {
        item.TweenValue(static () => 0, to: BeltEnd, MoveItemOnBelt, LeaveSeconds, Ease.QuadIn, delay: LastBlowSeconds);
        item.TweenValue(static () => 0, to: 1, ShowFallIntoCrate, FallSeconds, Ease.Linear, delay: LastBlowSeconds + LeaveSeconds).OnEnd = () =>
        {
            item.LocalScale = hiddenScale;
            crateEffect.Play();
        };
    }

    /// <summary>Lets the flat item tip over the end of the belt, and slide into the crate.</summary>
    /// <param name="progress">0 at the end of the belt, and 1 in the crate.</param>
    void ShowFallIntoCrate(float progress)
    {
        if (ItemModel is not { } itemModel)
            return;

        // the item falls faster and faster, but moves sideways at the same speed
        var beltEnd = new Vector3(BeltEnd, 0, 0);
        var height = crateFromPress.Y * progress * progress;
        itemModel.Object.LocalPosition = Vector3.Lerp(beltEnd, crateFromPress, progress) with { Y = height };
        itemModel.Object.LocalEulerAngles = new(0, 0, -90 * progress);

        ShowItemHeight(MinHeightFraction);
        itemModel.Object.LocalScale *= Maths.Lerp(1, SizeInCrate, progress);
    }

    /// <summary>Shows the materials that the player can collect as pieces in the crate. If the work has just finished, the pieces rise one after the
    /// other.</summary>
    public void ShowMaterialsInCrate(int toolAmount, int brickAmount)
    {
        // pieces that are still rising must not start again
        if (shownMaterials == (toolAmount, brickAmount))
            return;

        shownMaterials = (toolAmount, brickAmount);

        // tools and bricks rise in turn
        ShowPieces(CurrencyType.TOOL, toolAmount, firstRiseNumber: 0);
        ShowPieces(CurrencyType.BRICK, brickAmount, firstRiseNumber: 1);
        arePiecesRising = false;
    }

    /// <summary>Shows one piece for each unit of a material, but at most PiecesPerMaterial pieces.</summary>
    /// <param name="firstRiseNumber">The place of the material's first piece in the order in which all pieces rise, from 0.</param>
    void ShowPieces(CurrencyType material, int amount, int firstRiseNumber)
    {
        for (var index = 0; index < PiecesPerMaterial; index++)
        {
            var (piece, restPosition) = pieces[material][index];
            var isInCrate = index < amount;
            var wasInCrate = IsPieceVisible(piece);
            World.Tweens.Kill(piece);
            if (wasInCrate && !isInCrate)
            {
                LetPieceLeave(piece, restPosition);
                continue;
            }

            piece.LocalScale = isInCrate ? new(PieceScale) : hiddenScale;
            piece.LocalPosition = restPosition;

            if (!isInCrate || !arePiecesRising)
                continue;

            // the tools have the rise numbers 0, 2, 4…, and the bricks 1, 3, 5…. The first piece rises when the item is in the crate
            var riseNumber = firstRiseNumber + index * 2;
            var delaySeconds = SecondsUntilPieces + riseNumber * SecondsBetweenPieces;
            RaisePiece(piece, restPosition, delaySeconds);
        }
    }

    static bool IsPieceVisible(SceneObject piece) => piece.LocalScale.X > hiddenScale.X;

    /// <summary>Lets a collected piece jump up and disappear. A picture of the material flies to the player's balance from there.</summary>
    static void LetPieceLeave(SceneObject piece, Vector3 restPosition)
    {
        const float height = 0.3f;
        piece.TweenLocalPosition(restPosition + new Vector3(0, height, 0), PieceLeaveSeconds, Ease.QuadOut);
        piece.TweenScale(hiddenScale, PieceLeaveSeconds, Ease.QuadIn);
    }

    /// <summary>Lets a piece jump out of the crate, so that the player notices it, and fall back to its place.</summary>
    static void RaisePiece(SceneObject piece, Vector3 restPosition, float delaySeconds)
    {
        const float jumpHeight = 0.45f, growthEnd = 0.15f;
        var start = restPosition with { Y = CrateFloor };
        piece.LocalScale = hiddenScale;
        piece.TweenValue(static () => 0, 1, ShowJump, PieceJumpSeconds, Ease.Linear, delaySeconds);

        void ShowJump(float progress)
        {
            // a parabola: 0 at the start and the end of the jump, and 1 at its highest point
            var arc = 4 * progress * (1 - progress);
            piece.LocalPosition = Vector3.Lerp(start, restPosition, progress) + new Vector3(0, jumpHeight * arc, 0);

            // the piece has its full size soon after the start of the jump
            var grownFraction = Math.Clamp(progress / growthEnd, hiddenScale.X, 1);
            piece.LocalScale = new(PieceScale * grownFraction);
        }
    }
}
