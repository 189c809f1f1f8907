namespace Vantor;

public partial class LotView
{
    /// <summary>The distance in metres between the centres of two neighbouring lots.</summary>
    public const float LotSpacing = 13;

    const float PinHeight = 3.2f;

    /// <summary>Confetti that flies up from the edges of the lot.</summary>
    static readonly ParticleStyle purchaseConfetti = ParticleStyle.Confetti with
    {
        ParticlesAtStart = 110,
        MaxParticleCount = 110,
        StartArea = new(11, 0, 11),
        Speed = new(0, 11, 0),
        SpeedSpread = new(1.5f, 4, 1.5f),
        SizeOverTime = new(3, 3, 1.4f),
    };

    /// <summary>The effects that play while the server processes a purchase.</summary>
    FeedbacksSystem startEditModelFeedback = null!;

    /// <summary>The effects of a successful purchase.</summary>
    FeedbacksSystem endEditModelFeedback = null!;
    FeedbacksSystem clickLotFeedback = null!;
    ModelView? groundModel, selectionMark;

    /// <summary>The floating sign that contains the pins.</summary>
    SceneObject? worldCanvas;

    /// <summary>The pin of a lot that the player can buy.</summary>
    SceneObject? lockedPin;

    /// <summary>The pin of a lot that belongs to the player and has no building.</summary>
    SceneObject? emptyPin;
    UILabelView? lockedLabel;

    /// <summary>The time until which something hides the ground of a free lot, so that its pin must wait.</summary>
    double pinStartTime;

    /// <summary>Whether the ground shows that the player can buy the lot.</summary>
    bool isForSale;

    /// <summary>Whether <see cref="lockedPin"/> shows that the player has enough money for the lot.</summary>
    bool showsAffordablePin;

    /// <summary>Creates a lot at the given position within its block.</summary>
    public static LotView Build(SceneObject parent, SettingsLotScriptable settings, Vector3 position)
    {
        var lot = new SceneObject(settings.Data.id, parent) { LocalPosition = position, Layer = (int)LayerType.LOTS };

        // the area that accepts taps is flat, and there is a gap between the areas of neighbouring lots
        lot.Add<BoxCollider>(static box =>
        {
            const float height = 0.4f, gap = 0.4f;
            box.Centre = new(0, height / 2, 0);
            box.Size = new(LotSpacing - gap, height, LotSpacing - gap);
        });

        return lot.Add<LotView>(view =>
        {
            view.settingsLot = settings;
            view.startEditModelFeedback = lot.AddFeedbackEffects(new ParticlesFeedback(lot, BuildingFeedbackFactory.ConstructionDust));
            view.endEditModelFeedback = lot.AddFeedbackEffects(
                new ParticlesFeedback(lot, purchaseConfetti), new AudioFeedback(AudioList.REPAIR_SUCCESS));
            view.clickLotFeedback = lot.AddFeedbackEffects(new AudioFeedback(AudioList.BUTTON_CLICK));
        });
    }

    ModelView AddModel(string model, float height = 0)
    {
        // neighbouring lots are turned differently, so that they don't look the same
        var angle = GetNumberLot() % 4 * 90;
        var modelObject = new SceneObject(model, Object) { LocalPosition = new(0, height, 0), LocalEulerAngles = new(0, angle, 0) };
        return modelObject.Add<ModelView>(view => view.ModelName = model);
    }

    /// <summary>Shows a lot that doesn't belong to the player: cleared and fenced if the player can buy it, otherwise covered with trees.</summary>
    void ShowLockedGround(bool isForSale)
    {
        this.isForSale = isForSale;
        if (isForSale)
        {
            ShowGround("lot_for_sale");
            return;
        }

        const int treeModelCount = 3;
        var treeModelNumber = 1 + Math.Abs(GetNumberLot()) % treeModelCount;
        ShowGround($"lot_wild{treeModelNumber}");
    }

    void ShowGround(string model)
    {
        groundModel ??= AddModel(model);
        groundModel.ModelName = model;
    }

    /// <summary>Returns the width, height and depth of everything that stands on the ground, such as a fence.</summary>
    Vector3 GetSizeOfGround() => groundModel?.Model.Bounds.Size ?? Vector3.One;

    /// <summary>Shows or hides the mark of the selected lot.</summary>
    public void SetSelected(bool active)
    {
        if (!active && selectionMark is null)
            return;

        selectionMark ??= AddModel("lot_mark", height: 0.12f);
        selectionMark.IsVisible = active;
    }

    /// <summary>Sets whether the mark of the selected lot pulses. The mark pulses while the player drags a building to the lot.</summary>
    public void SetSelectionMarkPulsing(bool active)
    {
        if (selectionMark?.Object is not { } mark)
            return;

        World.Tweens.Kill(mark);
        mark.LocalScale = Vector3.One;
        if (!active)
            return;

        // the mark becomes a little wider and much higher, again and again
        var largestScale = new Vector3(1.08f, 5, 1.08f);
        _ = new ValueTween<Vector3>(mark, () => mark.LocalScale, largestScale, value => mark.LocalScale = value, Vector3.Lerp)
        {
            Seconds = 0.3f,
            Ease = Ease.SineInOut,
            LoopCount = -1,
            LoopType = LoopType.Yoyo,
        };
    }

    // --- pins

    SceneObject SignCanvas => worldCanvas ??= FloatingSignCanvas.AddSign(Object, PinHeight, hidesBehindBuildings: true);

    /// <summary>Shows a pin on a lot that the player can buy. It has another icon and colour while the player doesn't have enough money.</summary>
    void ShowLockedPin()
    {
        var canAffordLot = CheckCosts();
        var isPinOutdated = canAffordLot != showsAffordablePin;
        if (isPinOutdated)
        {
            lockedPin?.Destroy();
            lockedPin = null;
            showsAffordablePin = canAffordLot;
        }

        var (icon, style) = canAffordLot ? ("lot_sign", ButtonStyle.Primary) : ("lock_white", ButtonStyle.Disabled);
        lockedPin ??= CityPinFactory.AddPin(SignCanvas, icon, style, OnTapLot, size: 42);
        ShowPin(lockedPin);
    }

    void UpdateRequiredLevelLabel() => CheckLockedLotText();

    /// <summary>Shows the player level that is required to buy the lot. Hides it if the player has reached that level.</summary>
    public void CheckLockedLotText()
    {
        var mustBeShown = !unlocked && !IsVisiting && !CheckRequirements();
        if (lockedLabel is not null)
            lockedLabel.Object.SetActive(mustBeShown);
        else if (mustBeShown && FindRequiredLevel() is { } requiredLevel)
            BuildLockedLabel(requiredLevel);
    }

    string? FindRequiredLevel() => PlayerStatusData.GetSpecificRequirement(GetRequirements(), RequirementsType.LEVEL)?.value;

    void BuildLockedLabel(string requiredLevel)
    {
        var sign = FloatingSignCanvas.AddSign(Object, PinHeight, FloatingSignCanvas.TextReadableDistance, hidesBehindBuildings: true);
        var label = sign.AddChild("level").PinAt(Anchor.Bottom, size: new(108, 34));

        // the label is hidden while something in the city is selected, loading or animated
        lockedLabel = label.Add<UILabelView>(static view => view.showOnCityBuildingStatus = [CityBuildingStatus.FREE]);

        // the visible part of the label
        var pill = label.AddChild("pill").FillParent();
        pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { FillColour = Theme.GreenEdge });
        pill.RunOnTap(OnTapLot);
        var levelText = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 20 }).Localize(new(TextTables.Common, "level_amount"), requiredLevel);
        levelText.CatchesTouches = false;
        levelText.FillParent(margin: 6);
        lockedLabel.labelTransiotion = pill.AddScaleAndFadeTransition();
    }

    /// <summary>Updates the ground at once. If the lot is free, its pin appears later, when nothing on the lot hides the ground.</summary>
    public void UpdateUnlockedPinLater(float seconds)
    {
        pinStartTime = World.Time.ScaledSeconds + seconds;
        UpdateUnlockedPin();
        if (seconds > 0)
            StartRoutine(ShowPinAfter(seconds));
    }

    IEnumerator ShowPinAfter(float seconds)
    {
        yield return new WaitSeconds(seconds);
        pinStartTime = 0;
        UpdateUnlockedPin();
        emptyPin?.PlayTapFeedback();
    }

    /// <summary>Shows a pin with a plus on the player's lot as long as nothing is built there. Also updates the ground.</summary>
    public void UpdateUnlockedPin()
    {
        const string flatGround = "", dugUpGround = "empty";
        var isInUse = LotIsInUse();
        if (unlocked)
            groundModel?.ModelStateName = isInUse ? flatGround : dugUpGround;

        emptyPin?.SetActive(false);
        var isGroundVisible = World.Time.ScaledSeconds >= pinStartTime;
        var canPlayerBuild = unlocked && !isInUse && !IsVisiting && isGroundVisible;
        if (canPlayerBuild)
        {
            emptyPin ??= CityPinFactory.AddSmallDarkPin(SignCanvas, "plus", OnTapLot);
            ShowPin(emptyPin);
        }
    }

    void ShowPin(SceneObject pin)
    {
        pin.SetActive(true);
        SignCanvas.SetActive(true);
        FloatingSignCanvas.RequestPositionUpdate(SignCanvas);
    }

    /// <summary>Hides all pins of the lot, and the label with the required level.</summary>
    public void HideAllNotifications()
    {
        lockedLabel?.Object.SetActive(false);
        lockedPin?.SetActive(false);
        emptyPin?.SetActive(false);
    }

    public void SetOffWorldCanvas() => worldCanvas?.SetActive(false);
}
