namespace Vantor;

/// <summary>Holds references to the parts of a pin on the map: its sign, its labels, its icons and its camera.</summary>
public class GameplayPinReferencesComponent : Component
{
    /// <summary>Parent of the sign. Its scale depends on the distance of the camera, and the labels are scaled with it.</summary>
    public SceneObject pinParent = null!;

    /// <summary>Hides the map pin while another pin is highlighted.</summary>
    public TweenTransition pinScaleTransition = null!;

    /// <summary>Shows the pin when it appears on the map, and hides it when it disappears.</summary>
    public BaseTransition pinTransition = null!;

    /// <summary>Makes the sign grey while the player can't enter the map pin's auctions.</summary>
    public OverrideMaterialController overrideMaterial = null!;
    public Sprite2DButton button = null!;

    /// <summary>The camera that shows this map pin from close by.</summary>
    public VirtualCamera pinCamera = null!;

    /// <summary>
    /// Position of the pin on the screen while this camera is active. It is beside the panel, and measured in fractions of the screen's size.
    /// </summary>
    public Vector2 mapPinCameraOffset = new(0.71f, 0.33f);

    /// <summary>The model of the map pin's house. Each map pin consists of a sign and a house behind it.</summary>
    public ModelView houseModel = null!;
    public ModelView signModel = null!;

    /// <summary>The point above the map pin's house at which a picture of the city is shown.</summary>
    public SceneObject roofPoint = null!;

    /// <summary>The upper edge of the labels below the sign.</summary>
    public SceneObject topOfLabelsPoint = null!;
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

    /// <summary>The icon that shows what the map pin's progress counts, for example vehicles.</summary>
    public Image countIcon = null!;
    public SceneObject contentBarCount = null!;

    /// <summary>The bar that shows the map pin's progress. Its horizontal scale is the progress from 0 to 1.</summary>
    public SceneObject barCount = null!;
    public SceneObject contentBlockedLevel = null!;
    public Text blockedLevelText = null!;
    public SceneObject contentBlocked = null!;
    public TimerUI startsInTimer = null!, endsInTimer = null!;
    public Animator pinAnimator = null!;

    /// <summary>Reports the moment in the upgrade animation at which the map pin is updated.</summary>
    public AnimationEventListener animationEvent = null!;

    /// <summary>The icon that marks a new map pin.</summary>
    public SceneObject newNotification = null!;

    /// <summary>The icon that says that a reward can be collected at the map pin.</summary>
    public SceneObject genericNotification = null!;

    /// <summary>The character who gave the player the current mission. Visible if the mission can be completed at this map pin.</summary>
    public UICharacter missionNotification = null!;
    public SceneObject trailCountGroup = null!;
    public Text trailNumberText = null!;
    public Image cityImage = null!;

    /// <summary>The card with the picture of the city. It fades in and out.</summary>
    public CanvasGroup cityCard = null!;
    public SceneObject[] newAvailableHighlights = [];

    /// <summary>The check mark that is shown when the player has collected the reward of the map pin's scavenger hunt.</summary>
    public SceneObject completeCheck = null!;
    public Colour currentPinColor = Colour.White, notCurrentPinColor = Colour.White;
    public SceneObject goldenBorder = null!;

    /// <summary>The parts of the sign that are hidden while the picture of the map pin's place is shown.</summary>
    public TweenTransition[] disableOnSelect = [];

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

/// <summary>An effect around a map pin, such as fire, with the value in the pin's settings that switches it on.</summary>
public sealed record PinEffectState(PinEffectStateType pinEffectStateType, SceneObject effect);

/// <summary>The animations of a map pin's sign.</summary>
public enum PinAnimation
{
    ENABLE = 0,
    UPGRADE = 1,
    IDLE = 2,
    HIDE = 3,
}
