namespace Vantor;

public partial class LotView
{
    /// <summary>The distance in metres between the centres of two neighbouring lots.</summary>
    public const float LotSpacing = 13;

    const float PinHeight = 3.2f;

    FeedbacksSystem startEditModelFeedback = null!, endEditModelFeedback = null!, clickLotFeedback = null!;
    ModelView? groundModel, selected;
    SceneObject? worldCanvas, lockedPin, emptyPin;
    UILabelView? lockedLabel;
    bool isForSale, showsAffordablePin;

    /// <summary>Creates a lot at the given position within its block.</summary>
    public static LotView Build(SceneObject parent, SettingsLotScriptable settings, Vector3 position)
    {
        var lot = new SceneObject(settings.Data.id, parent) { LocalPosition = position, Layer = (int)LayerType.LOTS };
        lot.Add<BoxCollider>(static box =>
        {
            box.Centre = new(0, 0.2f, 0);
            box.Size = new(LotSpacing - 0.4f, 0.4f, LotSpacing - 0.4f);
        });
        return lot.Add<LotView>(view =>
        {
            view.settingsLot = settings;
            view.startEditModelFeedback = lot.AddFeedbackEffects(new ParticlesFeedback(lot, BuildingFeedbackFactory.ConstructionDust));
            view.endEditModelFeedback = lot.AddFeedbackEffects(new ParticlesFeedback(lot, ParticleStyle.Confetti), new AudioFeedback(AudioList.REPAIR_SUCCESS));
            view.clickLotFeedback = lot.AddFeedbackEffects(new AudioFeedback(AudioList.BUTTON_CLICK));
        });
    }

    ModelView AddModel(string model, float height = 0) =>
        new SceneObject(model, Object) { LocalPosition = new(0, height, 0), LocalEulerAngles = new(0, GetNumberLot() % 4 * 90, 0) }
            .Add<ModelView>(view => view.ModelName = model);

    /// <summary>Shows a lot that doesn't belong to the player: cleared and fenced if the player can buy it, otherwise covered with trees.</summary>
    void ShowLockedGround(bool isForSale)
    {
        this.isForSale = isForSale;
        ShowGround(isForSale ? "lot_for_sale" : $"lot_wild{1 + Math.Abs(GetNumberLot()) % 3}");
    }

    void ShowUnlocked(bool isUnlocked)
    {
        if (!isUnlocked)
        {
            ShowLockedGround(CheckRequirements());
            return;
        }

        HideAllNotifications();
        ShowGround("lot_ground");
    }

    void ShowGround(string model)
    {
        groundModel ??= AddModel(model);
        groundModel.ModelName = model;
    }

    public void SetSelected(bool active)
    {
        if (!active && selected is null)
            return;
        selected ??= AddModel("lot_mark", 0.12f);
        selected.IsVisible = active;
    }

    /// <summary>Sets whether the mark of the selected lot pulses. The mark pulses while the player drags a building to the lot.</summary>
    public void SetSelectionMarkPulsing(bool active)
    {
        if (selected?.Object is not { } mark)
            return;

        World.Tweens.Kill(mark);
        mark.LocalScale = Vector3.One;
        if (active)
            _ = new ValueTween<Vector3>(mark, () => mark.LocalScale, new(1.08f, 5, 1.08f), value => mark.LocalScale = value, Vector3.Lerp)
            {
                Seconds = 0.3f,
                Ease = Ease.SineInOut,
                LoopCount = -1,
                LoopType = LoopType.Yoyo,
            };
    }

    // --- pins

    SceneObject SignCanvas => worldCanvas ??= FloatingSignCanvas.AddSign(Object, PinHeight, hidesBehindBuildings: true);

    void ShowLockedPins(bool isAvailable, Func<bool> canPay)
    {
        HideAllNotifications();
        if (!isAvailable)
            return;

        var isReady = canPay();
        if (lockedPin is not null && isReady != showsAffordablePin)
        {
            lockedPin.Destroy();
            lockedPin = null;
        }

        showsAffordablePin = isReady;
        lockedPin ??= CityPinFactory.CreatePin(SignCanvas, isReady ? "lot_sign" : "lock_white",
            isReady ? ButtonStyle.Primary : ButtonStyle.Disabled, OnTapLot, 42);
        ShowPin(lockedPin);
    }

    /// <summary>Shows the player level that is required to buy the lot. Hides it if the player has reached that level.</summary>
    public void CheckLockedLotText()
    {
        var isShown = !unlocked && !IsVisiting && !CheckRequirements();
        lockedLabel?.Object.SetActive(isShown);
        if (!isShown || lockedLabel is not null || PlayerStatusData.GetSpecificRequirement(GetRequirements(), RequirementsType.LEVEL)?.value is not { } level)
            return;

        var label = FloatingSignCanvas.AddSign(Object, PinHeight, FloatingSignCanvas.TextReadableDistance, hidesBehindBuildings: true).AddChild("level")
            .PinAt(Anchor.Bottom, size: new(108, 34));
        lockedLabel = label.Add<UILabelView>(static view => view.showOnCityBuildingStatus = [CityBuildingStatus.FREE]);
        var pill = label.AddChild("pill").FillParent();
        pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill with { FillColour = Theme.GreenEdge });
        pill.RunOnTap(OnTapLot);
        var lockedText = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 20 }).Localize(new(TextTables.Common, "level_amount"), level);
        lockedText.CatchesTouches = false;
        lockedLabel.labelTransiotion = pill.AddScaleAndFadeTransition();
        lockedText.FillParent(6);
    }

    void ShowEmptyPin(bool isShown)
    {
        if (unlocked)
            groundModel?.ModelStateName = LotIsInUse() ? "" : "empty";
        emptyPin?.SetActive(false);
        if (isShown)
            ShowPin(emptyPin ??= CityPinFactory.CreateSmallDarkPin(SignCanvas, "plus", OnTapLot));
    }

    void ShowPin(SceneObject pin)
    {
        pin.SetActive(true);
        SignCanvas.SetActive(true);
        FloatingSignCanvas.RequestPositionUpdate(SignCanvas);
    }

    public void HideAllNotifications()
    {
        lockedLabel?.Object.SetActive(false);
        lockedPin?.SetActive(false);
        emptyPin?.SetActive(false);
    }

    public void SetOffWorldCanvas() => worldCanvas?.SetActive(false);
}
