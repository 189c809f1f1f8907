namespace Vantor.UI;

partial class GenericCharacterDialog
{
    const float LargeSpeakerSize = 540, MiddleSpeakerSize = 270, TopSpeakerSize = 176, BalloonWidth = 620, TailSize = 34;

    static readonly Dictionary<CharacterDialogType, DialogLayout> layouts = new()
    {
        [CharacterDialogType.NONE] = new(LargeSpeakerSize, new(0, 0), new(30, -46), new(0, 0.5f), new(530, -20), new(-1, 0.62f)),
        [CharacterDialogType.LEFT] = new(LargeSpeakerSize, new(0, 0), new(30, -46), new(0, 0.5f), new(530, 40), new(-1, 0.4f)),
        [CharacterDialogType.RIGHT] = new(LargeSpeakerSize, new(1, 0), new(-30, -46), new(1, 0.5f), new(-530, 40), new(1, 0.4f)),
        [CharacterDialogType.TOP] = new(TopSpeakerSize, new(0, 0), new(12, 6), new(0.5f, 1), new(0, -104), default, TopSpeakerSize),
        [CharacterDialogType.MIDDLE] = new(MiddleSpeakerSize, new(0.5f, 1), new(0, MiddleSpeakerSize), new(0.5f), new(0, -90), default),
    };

    static readonly Dictionary<CharacterDialogType, PooledTemplate<CharacterDialogView>> templates =
        layouts.Keys.ToDictionary(static type => type,
            static type => new PooledTemplate<CharacterDialogView>($"talk {type}", parent => BuildView(parent, type)));

    /// <summary>Creates the component that shows characters' messages, above the pages of all scenes.</summary>
    public static GenericCharacterDialog Build(SceneObject layer) => layer.Add<GenericCharacterDialog>(dialog =>
    {
        dialog.container = layer;
        dialog.defaultCharacterDialogView = templates[CharacterDialogType.NONE];
        dialog.characterDialogDictionaryType = templates;
    });

    static CharacterDialogView BuildView(SceneObject parent, CharacterDialogType type)
    {
        var layout = layouts[type];
        var viewObject = parent.AddChild("talk").FillParent();
        return viewObject.Add<CharacterDialogView>(view =>
        {
            var window = viewObject.AddChild("window").FillParent();
            var fade = window.AddChild("fade").FillParent();
            fade.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
            view.fadeButton = OutsideTapCloser.AddTo(fade, view.OnFadeClicked);
            view.fadeBack = fade.Add<BackButtonUI>(back => back.button = view.fadeButton);
            var balloon = window.AddChild("balloon");

            // a small character is placed relative to the speech bubble, a large one at the edge of the screen
            var speaker = (layout.SpeakerSize < LargeSpeakerSize ? balloon : window).AddCharacter(CharacterType.NONE,
                ExpressionType.NONE, layout.SpeakerSize, CharacterSize.HALF);
            speaker.onAwake = false;
            view.characterUI = speaker;
            BuildBalloon(view, balloon, layout);
            speaker.PinAt(layout.SpeakerAnchor, size: new(layout.SpeakerSize), offset: layout.SpeakerOffset);
            var pop = viewObject.AddWindowTransition(window, balloon);
            pop.groups = [.. pop.groups, speaker.Object.Add<ScaleTransition>(static transition =>
            {
                transition.movementTime = 0.32f;
                transition.tweenType = Ease.BackOut;
                transition.scaleRefs = [new Vector3(0.8f), Vector3.One];
            }), viewObject.Add<AudioTransition>(static transition => transition.sound.audioClip = AudioList.CHARACTER_SWIPE_VAR1)];
            pop.SetState(false);
            view.uiPage = pop.ConvertToPage();
        });
    }

    static void BuildBalloon(CharacterDialogView view, SceneObject balloon, DialogLayout layout)
    {
        balloon.PinAt(layout.BalloonAnchor, size: new(BalloonWidth + layout.SpeakerWidthInBalloon, 120), offset: layout.BalloonOffset);
        balloon.Add<CachedUiLayer>();
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 26 });
        balloon.Add<ColumnLayout>(column =>
        {
            column.Padding = new Insets(Theme.SpacingL + layout.SpeakerWidthInBalloon, Theme.SpacingL, Theme.SpacingL, Theme.SpacingXL);
            column.Spacing = Theme.SpacingM;
        });
        balloon.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
        balloon.Add<Button>(button => button.Clicked.Add(view.OnBalloonClicked));
        if (layout.TailPosition.X != 0)
            AddTail(balloon, layout.TailPosition);
        view.messageBallon = balloon.AddChild("message").SetSize(height: 96);
        view.textMessage = view.messageBallon.AddEmptyText(Theme.Body with { FontSize = 24, MinFontSize = 14, LineHeightFactor = 1.25f });
        view.textMessage.FillParent();
        view.textTypewriter = view.messageBallon.Add<TypewriterTextUI>(type =>
        {
            type.targetText = view.textMessage;
            type.revealSpeed = 0.022f;
            type.playsVoice = true;
        });
        var icons = balloon.AddRow(spacing: Theme.SpacingM, name: "icons");
        icons.AlignChildren(Anchor.Centre);
        (view.iconParent, view.iconImage) = AddIcon(icons);
        (view.iconParent2, view.iconImage2) = AddIcon(icons);
        var buttons = balloon.AddRow(spacing: Theme.SpacingS, name: "buttons");
        buttons.ShareWidthAmongChildren();
        view.dismissButton = buttons.AddActionButton(ButtonStyle.Secondary, "", width: -1, name: "dismiss");
        view.adButton = buttons.AddAdButton("", "");
        view.priceButton = buttons.AddCostButton("", name: "price");
        view.acceptButton = buttons.AddActionButton(ButtonStyle.Accent, "", name: "accept").PressOnEnterKey();
        view.acceptBack = view.acceptButton.Object.Add<BackButtonUI>(back => back.button = view.acceptButton.button);
    }

    static (SceneObject Place, Image Image) AddIcon(SceneObject row)
    {
        var well = row.AddChild("icon").SetSize(112, 112);
        well.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        var image = well.AddEmptyPicture(96);
        image.PinAt(Anchor.Centre, size: new(96));
        return (well, image);
    }

    /// <summary>Adds the speech bubble's tail, which points at the character.</summary>
    static void AddTail(SceneObject balloon, Vector2 position)
    {
        var tail = balloon.AddChild("tail").PinAt(new(position.X < 0 ? 0 : 1, position.Y), size: new(TailSize),
            offset: new(position.X < 0 ? -TailSize / 2 + 4 : TailSize / 2 - 4, 0));
        tail.LocalEulerAngles = new(0, 0, 45);
        tail.Add<CachedUiLayer>();

        // use the colour that the speech bubble has at this height
        tail.AddBackground(new() { FillColour = Colour.Lerp(Theme.PaperBottom, Theme.Paper, position.Y), CornerRadius = 5 });
    }

    /// <summary>The positions of the character and the speech bubble in one layout of a message.</summary>
    /// <param name="TailPosition">The position of the bubble's tail.
    /// X is -1 for the left side, 1 for the right side and 0 for no tail. Y is the height, from 0 to 1.</param>
    /// <param name="SpeakerWidthInBalloon">How much wider the speech bubble is, because the picture of the character is inside it.
    /// 0 if the picture is outside the bubble.</param>
    readonly record struct DialogLayout(float SpeakerSize, Vector2 SpeakerAnchor, Vector2 SpeakerOffset,
        Vector2 BalloonAnchor, Vector2 BalloonOffset, Vector2 TailPosition, float SpeakerWidthInBalloon = 0);
}
