namespace Vantor.DialogSystem;

/// <summary>A large portrait of a character in a conversation. It is darkened while another character speaks.</summary>
public class CharacterDialogView : Component
{
    public const float PortraitSize = 430;
    const float SpeakerScale = 1.1f, SpeakerScaleSeconds = 0.1f, MaxLoadSeconds = 1.5f;

    public static readonly PooledTemplate<CharacterDialogView> Template = new("speaker", Build);

    public UICharacter uiCharacter = null!;
    public Image characterIcon = null!;

    /// <summary>The tint of the portrait while another character speaks.</summary>
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);
    public Dictionary<AnimationType, BaseTransition> animations = [];

    CharacterDialogSettings characterDialogSettings = new();

    public CharacterType characterType { get; private set; } = CharacterType.NONE;
    public ExpressionType expressionType { get; private set; } = ExpressionType.NONE;

    protected override void OnDisabled() => ResetAnimations();

    /// <summary>Hides the portrait immediately, and returns it to its normal position.</summary>
    public void ResetAnimations()
    {
        foreach (var animation in animations.Values)
            animation.SetState(doEnable: false);
    }

    /// <summary>Loads the portrait. The task ends when it is loaded, when loading fails, or after <see cref="MaxLoadSeconds"/>.</summary>
    public async Task Fill(CharacterDialogSettings settings)
    {
        ResetAnimations();
        characterDialogSettings = settings;
        characterType = settings.characterType;
        expressionType = settings.expressionType;
        await uiCharacter.FillCharacter(characterType, expressionType).WithTimeout(MaxLoadSeconds);
    }

    public void Show() => PlayAnimations(characterDialogSettings.showAnimation);
    public void Hide() => PlayAnimations(characterDialogSettings.hideAnimation);

    /// <summary>Fades the portrait out. Used when the same character appears with another expression.</summary>
    public void FadeOut() => HideAppear();

    /// <summary>Reverses the animation with which the portrait appears. This fades the portrait out.</summary>
    public void HideAppear() => animations[AnimationType.APPEAR].Hide();

    void PlayAnimations(AnimationSettings[] settings)
    {
        foreach (var animation in settings)
        {
            var transition = animations[animation.animationType];
            if (animation.immediate)
                transition.SetState(animation.enable);
            else
                transition.DoTween(animation.enable);
        }
    }

    /// <summary>Emphasises this character if it is the speaker. Otherwise darkens it.</summary>
    public void EmphasiseOrDarken(CharacterType speaker) => CheckIsTarget(speaker);

    /// <summary>Does the same as <see cref="EmphasiseOrDarken"/>.</summary>
    public void CheckIsTarget(CharacterType speaker) => SetTarget(speaker == characterType);

    /// <summary>Brings the portrait to the front and enlarges it a little, or darkens it.</summary>
    public void SetTarget(bool isSpeaker)
    {
        characterIcon.Tint = isSpeaker ? Colour.White : disableColor;
        characterIcon.Object.TweenScale(new(isSpeaker ? SpeakerScale : 1), SpeakerScaleSeconds);
        if (isSpeaker)
            Object.SetAsLastSibling();
    }

    // --- layout

    static CharacterDialogView Build(SceneObject parent)
    {
        var viewObject = parent.AddChild("speaker").PinAt(Anchor.BottomLeft, size: new(PortraitSize));
        return viewObject.Add<CharacterDialogView>(static view =>
        {
            var animatedPart = view.Object.AddChild("place").FillParent();
            animatedPart.Add<CachedUiLayer>();

            // the portrait is empty until Fill sets its character
            view.uiCharacter = animatedPart.AddCharacter(CharacterType.NONE, ExpressionType.NONE, PortraitSize, CharacterSize.HALF);
            view.uiCharacter.FillParent();
            view.characterIcon = view.uiCharacter.characterImage!;
            view.animations = new()
            {
                [AnimationType.APPEAR] = view.AddFadeTransition(animatedPart),
                [AnimationType.OUT_SCREEN] = view.AddLeaveTransition(animatedPart),
            };
        });
    }

    CanvasGroupTransition AddFadeTransition(SceneObject animatedPart) => Object.Add<CanvasGroupTransition>(transition =>
    {
        transition.objectToTween = animatedPart;
        transition.movementTime = 0.25f;
    });

    /// <summary>Adds the animation in which the portrait leaves the screen at the bottom.</summary>
    MoveTransition AddLeaveTransition(SceneObject animatedPart) => Object.Add<MoveTransition>(transition =>
    {
        transition.objectToTween = animatedPart;
        transition.movementTime = 0.25f;
        transition.tweenType = Ease.QuadIn;

        var normalPosition = Object.AddChild("here").FillParent();
        var hiddenPosition = Object.AddChild("below the picture")
            .PinAt(Anchor.Centre, size: new(PortraitSize), offset: new(0, -SpeakerScale * PortraitSize));
        transition.moveRefs = [normalPosition, hiddenPosition];
    });
}
