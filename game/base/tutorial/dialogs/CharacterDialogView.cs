namespace Vantor.DialogSystem;

/// <summary>A large portrait of a character in a conversation. It is darkened while another character speaks.</summary>
public class CharacterDialogView : Component
{
    const float PortraitSize = 430, SpeakerScale = 1.1f, SpeakerScaleSeconds = 0.1f, MaxLoadSeconds = 1.5f;

    public static readonly PooledTemplate<CharacterDialogView> Template = new("speaker", static parent =>
    {
        var viewObject = parent.AddChild("speaker").PinAt(Anchor.BottomLeft, size: new(PortraitSize));
        return viewObject.Add<CharacterDialogView>(view =>
        {
            var place = viewObject.AddChild("place").FillParent();
            place.Add<CachedUiLayer>();
            view.uiCharacter = place.AddCharacter(CharacterType.NONE, ExpressionType.NONE, PortraitSize, CharacterSize.HALF);
            view.uiCharacter.onAwake = false;
            view.uiCharacter.FillParent();
            view.characterIcon = view.uiCharacter.characterImage!;
            view.animations = new()
            {
                [AnimationType.APPEAR] = viewObject.Add<CanvasGroupTransition>(fade =>
                {
                    fade.objectToTween = place;
                    fade.movementTime = 0.25f;
                }),
                [AnimationType.OUT_SCREEN] = viewObject.Add<MoveTransition>(leave =>
                {
                    leave.objectToTween = place;
                    leave.movementTime = 0.25f;
                    leave.tweenType = Ease.QuadIn;
                    leave.moveRefs = [viewObject.AddChild("here").FillParent(), viewObject.AddChild("below the picture")
                        .PinAt(Anchor.Centre, size: new(PortraitSize), offset: new(0, -SpeakerScale * PortraitSize))];
                }),
            };
        });
    });

    public UICharacter uiCharacter = null!;
    public Image characterIcon = null!;
    public Colour disableColor = new(0.5f, 0.5f, 0.5f);
    public Dictionary<AnimationType, BaseTransition> animations = [];

    CharacterDialogSettings characterDialogSettings = new();

    public CharacterType characterType { get; private set; } = CharacterType.NONE;
    public ExpressionType expressionType { get; private set; } = ExpressionType.NONE;

    protected override void OnDisabled() => ResetAnimations();

    public void ResetAnimations()
    {
        foreach (var animation in animations.Values)
            animation.SetState(false);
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
    public void HideAppear() => animations[AnimationType.APPEAR].DoTween(false);

    void PlayAnimations(AnimationSettings[] settings)
    {
        foreach (var animation in settings)
            if (animation.immediate)
                animations[animation.animationType].SetState(animation.enable);
            else
                animations[animation.animationType].DoTween(animation.enable);
    }

    public void CheckIsTarget(CharacterType speaker) => SetTarget(speaker == characterType);

    public void SetTarget(bool isTarget)
    {
        characterIcon.Tint = isTarget ? Colour.White : disableColor;
        characterIcon.Object.TweenScale(new(isTarget ? SpeakerScale : 1), SpeakerScaleSeconds);
        if (isTarget)
            Object.SetAsLastSibling();
    }
}
