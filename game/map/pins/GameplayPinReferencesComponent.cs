namespace Vantor;

/// <summary>The parts of a pin: its sign, what is written on it, and its camera.</summary>
public class GameplayPinReferencesComponent : Component
{
    /// <summary>Grows with the distance of the camera.</summary>
    public SceneObject pinParent = null!;

    /// <summary>Takes the pin out of the picture of another one, and back.</summary>
    public BaseTransition pinScaleTransition = null!;

    /// <summary>Shows the pin while it is on the map.</summary>
    public BaseTransition pinTransition = null!;

    /// <summary>Takes the colour out of a pin that can't be played.</summary>
    public OverrideMaterialController overrideMaterial = null!;
    public Sprite2DButton button = null!;

    /// <summary>Looks at this pin alone.</summary>
    public VirtualCamera pinCamera = null!;

    /// <summary>Where on the screen the pin then stands: beside its popup.</summary>
    public Vector2 mapPinCameraOffset = new(0.71f, 0.33f);

    /// <summary>The house before which the sign stands.</summary>
    public ModelView landmark = null!;
    public ModelView sign = null!;

    /// <summary>The top of the house, over which its postcard hangs.</summary>
    public SceneObject roof = null!;

    /// <summary>Below which its words stand.</summary>
    public SceneObject foot = null!;
    public List<PinEffectState> pinEffectStates = [];
    public SceneObject textUpgradeFeedback = null!;
    public Image pinIcon = null!;
    public SceneObject contentLabelName = null!;
    public Text labelName = null!;
    public SceneObject contentInvestmentText = null!;
    public Text investmentText = null!;
    public Dictionary<InvestmentType, Colour> investmentDictionaryColors = new()
    {
        [InvestmentType.LOW] = Colour.FromHex("00FF00"),
        [InvestmentType.MEDIUM] = Colour.FromHex("FFEB04"),
        [InvestmentType.HIGH] = Colour.FromHex("FF0000"),
    };
    public SceneObject contentCountText = null!;
    public UpdatableValue countText = null!;

    /// <summary>Stands for what is counted.</summary>
    public Image countIcon = null!;
    public SceneObject contentBarCount = null!;

    /// <summary>Its width is the share that is done.</summary>
    public SceneObject barCount = null!;
    public SceneObject contentBlockedLevel = null!;
    public Text blockedLevelText = null!;
    public SceneObject contentBlocked = null!;
    public TimerUI startsInTimer = null!, endsInTimer = null!;
    public Animator pinAnimator = null!;

    /// <summary>Called by the animation of an upgrade.</summary>
    public AnimationEventListener animationEvent = null!;

    /// <summary>It is new, or there is a reward to collect.</summary>
    public SceneObject newNotification = null!, genericNotification = null!;

    /// <summary>Who asks the player to come here.</summary>
    public UICharacter missionNotification = null!;
    public SceneObject trailCountGroup = null!;
    public Text trailNumberText = null!;
    public Image cityImage = null!;
    public SceneObject[] newAvailableHighlights = [];

    /// <summary>The reward of the hunt was collected.</summary>
    public SceneObject completeCheck = null!;
    public Colour currentPinColor = Colour.White, notCurrentPinColor = Colour.White;
    public SceneObject goldenBorder = null!;

    /// <summary>Gives way to the picture of the place.</summary>
    public SceneObject[] disableOnSelect = [];

    Action? clickCallback, startsInTimeUpCallback, endsInTimeUpCallback;

    public void SetCallbacks(Action click, Action startsInTimeUp, Action endsInTimeUp, Action upgradeAnimationEvent)
    {
        clickCallback = click;
        startsInTimeUpCallback = startsInTimeUp;
        endsInTimeUpCallback = endsInTimeUp;
        animationEvent.SetCallback(upgradeAnimationEvent);
    }

    public void OnClickPin() => clickCallback?.Invoke();

    public void OnStartsInTimeUp() => startsInTimeUpCallback?.Invoke();

    public void OnEndsInTimeUp() => endsInTimeUpCallback?.Invoke();
}

/// <summary>What burns or shines around a pin of one kind of effect.</summary>
public sealed record PinEffectState(PinEffectStateType pinEffectStateType, SceneObject effect);

/// <summary>What a pin's animator plays.</summary>
public enum PinAnimation
{
    ENABLE = 0,
    UPGRADE = 1,
    IDLE = 2,
    HIDE = 3,
}
