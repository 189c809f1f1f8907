namespace Vantor.UI;

partial class GenericCharacterDialog
{
    /// <summary>The height of the speech balloon until it is adapted to its message.</summary>
    const float InitialBalloonHeight = 120;

    const float LargeSpeakerSize = 540, MiddleSpeakerSize = 270, TopSpeakerSize = 176, BalloonWidth = 620, TailSize = 34;

    static readonly Dictionary<CharacterDialogType, DialogLayout> layouts = new()
    {
        [CharacterDialogType.NONE] = new(LargeSpeakerSize)
        {
            SpeakerAnchor = new(0, 0),
            SpeakerOffset = new(30, -46),
            BalloonAnchor = new(0, 0.5f),
            BalloonOffset = new(530, -20),
            TailPosition = new(-1, 0.62f),
        },
        [CharacterDialogType.LEFT] = new(LargeSpeakerSize)
        {
            SpeakerAnchor = new(0, 0),
            SpeakerOffset = new(30, -46),
            BalloonAnchor = new(0, 0.5f),
            BalloonOffset = new(530, 40),
            TailPosition = new(-1, 0.4f),
        },
        [CharacterDialogType.RIGHT] = new(LargeSpeakerSize)
        {
            SpeakerAnchor = new(1, 0),
            SpeakerOffset = new(-30, -46),
            BalloonAnchor = new(1, 0.5f),
            BalloonOffset = new(-530, 40),
            TailPosition = new(1, 0.4f),
        },
        [CharacterDialogType.TOP] = new(TopSpeakerSize)
        {
            SpeakerAnchor = new(0, 0),
            SpeakerOffset = new(12, 6),
            BalloonAnchor = new(0.5f, 1),
            BalloonOffset = new(0, -104),
            SpeakerWidthInBalloon = TopSpeakerSize,
        },
        [CharacterDialogType.MIDDLE] = new(MiddleSpeakerSize)
        {
            SpeakerAnchor = new(0.5f, 1),
            SpeakerOffset = new(0, MiddleSpeakerSize),
            BalloonAnchor = new(0.5f),
            BalloonOffset = new(0, -90),
        },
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

    /// <summary>Creates the view for messages with one of the layouts.</summary>
    static CharacterDialogView BuildView(SceneObject parent, CharacterDialogType type)
    {
        var layout = layouts[type];
        var viewObject = parent.AddChild("talk").FillParent();
        return viewObject.Add<CharacterDialogView>(view =>
        {
            var window = viewObject.AddChild("window").FillParent();
            AddDarkBackground(view, window);
            var balloon = window.AddChild("balloon");
            view.characterUI = AddSpeaker(window, balloon, layout);
            BuildBalloon(view, balloon, layout);
            AddOpenAnimation(view, window, balloon);
        });
    }

    /// <summary>Adds the picture of the character. A large one stands at the edge of the screen, a smaller one at the speech balloon.</summary>
    static UICharacter AddSpeaker(SceneObject window, SceneObject balloon, DialogLayout layout)
    {
        var isLarge = layout.SpeakerSize >= LargeSpeakerSize;
        var parent = isLarge ? window : balloon;
        var speaker = parent.AddCharacter(CharacterType.NONE, ExpressionType.NONE, layout.SpeakerSize, CharacterSize.HALF);
        return speaker.PinAt(layout.SpeakerAnchor, size: new(layout.SpeakerSize), offset: layout.SpeakerOffset);
    }

    /// <summary>Adds the dark area behind the message. A tap on it, or the back key, can close the message.</summary>
    static void AddDarkBackground(CharacterDialogView view, SceneObject window)
    {
        var fade = window.AddChild("fade").FillParent();
        fade.Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        view.fadeButton = OutsideTapCloser.AddTo(fade, view.OnFadeClicked);
        view.fadeBack = fade.Add<BackButtonUI>(back => back.button = view.fadeButton);
    }

    /// <summary>Adds the animation and the sound with which the message opens and closes.</summary>
    static void AddOpenAnimation(CharacterDialogView view, SceneObject window, SceneObject balloon)
    {
        var windowTransition = view.Object.AddWindowTransition(fadingWindow: window, growingPanel: balloon);
        var speakerTransition = view.characterUI.Object.Add<ScaleTransition>(static transition =>
        {
            transition.movementTime = 0.32f;
            transition.tweenType = Ease.BackOut;
            transition.scaleRefs = [new Vector3(0.8f), Vector3.One];
        });
        var sound = view.Object.Add<AudioTransition>(static transition => transition.sound.audioClip = AudioList.CHARACTER_SWIPE_VAR1);

        // at the same time, the window fades in, the speech balloon and the speaker grow, and the sound is played
        windowTransition.groups = [.. windowTransition.groups, speakerTransition, sound];

        // hides everything until the message opens
        windowTransition.SetState(doEnable: false);

        // the view plays all transitions when this page opens and closes
        view.uiPage = windowTransition.ConvertToPage();
    }

    /// <summary>Builds the speech balloon. From top to bottom, it contains the text, two icons and the buttons.</summary>
    static void BuildBalloon(CharacterDialogView view, SceneObject balloon, DialogLayout layout)
    {
        AddBalloonPanel(balloon, layout);
        balloon.Add<Button>(button => button.Clicked.Add(view.OnBalloonClicked));
        if (layout.HasTail)
            AddTail(balloon, layout.TailPosition);

        AddMessage(view, balloon);
        var icons = balloon.AddRow(spacing: Theme.SpacingM, name: "icons");
        icons.AlignChildren(Anchor.Centre);
        (view.iconParent, view.iconImage) = AddIcon(icons);
        (view.iconParent2, view.iconImage2) = AddIcon(icons);
        AddButtons(view, balloon);
    }

    /// <summary>Adds the speech balloon's background and the column for its content. A speaker inside the balloon stands to the left of this column.</summary>
    static void AddBalloonPanel(SceneObject balloon, DialogLayout layout)
    {
        // 0 if the speaker stands outside the balloon
        var speakerWidth = layout.SpeakerWidthInBalloon;
        balloon.PinAt(layout.BalloonAnchor, size: new(BalloonWidth + speakerWidth, InitialBalloonHeight), offset: layout.BalloonOffset);
        balloon.Add<CachedUiLayer>();
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { CornerRadius = 26 });
        balloon.Add<ColumnLayout>(column =>
        {
            column.Padding = new Insets(Left: speakerWidth + Theme.SpacingL, Top: Theme.SpacingL, Right: Theme.SpacingL, Bottom: Theme.SpacingXL);
            column.Spacing = Theme.SpacingM;
        });
        balloon.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);
    }

    /// <summary>Adds the text of the message, which appears letter by letter.</summary>
    static void AddMessage(CharacterDialogView view, SceneObject balloon)
    {
        view.messageBallon = balloon.AddChild("message").SetSize(height: 96);
        view.textMessage = view.messageBallon.AddEmptyText(Theme.Body with { FontSize = 24, MinFontSize = 14, LineHeightFactor = 1.25f });
        view.textMessage.FillParent();

        const float secondsPerLetter = 0.022f;
        view.textTypewriter = view.messageBallon.Add<TypewriterTextUI>(typewriter =>
        {
            typewriter.targetText = view.textMessage;
            typewriter.revealSpeed = secondsPerLetter;
            typewriter.playsVoice = true;
        });
    }

    /// <summary>Adds all buttons that a message can have. Each message shows only some of them.</summary>
    static void AddButtons(CharacterDialogView view, SceneObject balloon)
    {
        var buttons = balloon.AddRow(spacing: Theme.SpacingS, name: "buttons");
        buttons.ShareWidthAmongChildren();

        // each message sets its own labels
        view.dismissButton = buttons.AddActionButton(ButtonStyle.Secondary, label: "", name: "dismiss");
        view.adButton = buttons.AddAdButton(label: "", adLocation: "");
        view.priceButton = buttons.AddCostButton(label: "", name: "price");
        view.acceptButton = buttons.AddActionButton(ButtonStyle.Accent, label: "", name: "accept").PressOnEnterKey();
        view.acceptBack = view.acceptButton.Object.Add<BackButtonUI>(back => back.button = view.acceptButton.button);
    }

    /// <summary>Adds a place for a picture to the row.</summary>
    static (SceneObject Place, Image Image) AddIcon(SceneObject row)
    {
        var well = row.AddChild("icon").SetSize(112, 112);
        well.Add<BoxGraphic>(static shape => shape.Style = Theme.SunkenArea);
        var image = well.AddEmptyPicture(96);
        image.PinAt(Anchor.Centre, size: new(96));
        return (well, image);
    }

    /// <summary>Adds the speech balloon's tail, which points at the character.</summary>
    /// <param name="position">See <see cref="DialogLayout.TailPosition"/>.</param>
    static void AddTail(SceneObject balloon, Vector2 position)
    {
        // nearly half of the tail extends beyond the left or right edge of the balloon
        const float distanceBeyondEdge = TailSize / 2 - 4;
        var isOnLeft = position.X < 0;
        var anchor = new Vector2(isOnLeft ? 0 : 1, position.Y);
        var offset = new Vector2(isOnLeft ? -distanceBeyondEdge : distanceBeyondEdge, 0);
        var tail = balloon.AddChild("tail").PinAt(anchor, size: new(TailSize), offset);

        // a square that stands on one of its corners
        tail.LocalEulerAngles = new(0, 0, 45);
        tail.Add<CachedUiLayer>();

        var balloonColourAtThisHeight = Colour.Lerp(Theme.PaperBottom, Theme.Paper, position.Y);
        tail.AddBackground(new() { FillColour = balloonColourAtThisHeight, CornerRadius = 5 });
    }

    /// <summary>The positions of the character and the speech balloon in one layout of a message.</summary>
    readonly record struct DialogLayout(float SpeakerSize)
    {
        public Vector2 SpeakerAnchor { get; init; }
        public Vector2 SpeakerOffset { get; init; }
        public Vector2 BalloonAnchor { get; init; }
        public Vector2 BalloonOffset { get; init; }

        /// <summary>The position of the balloon's tail. X is -1 for the left side,
        /// 1 for the right side and 0 for no tail. Y is the height, from 0 to 1.</summary>
        public Vector2 TailPosition { get; init; }

        public bool HasTail => TailPosition.X != 0;

        /// <summary>How much wider the speech balloon is, because the picture of the character is inside it. 0 if the picture is outside the balloon.</summary>
        public float SpeakerWidthInBalloon { get; init; }
    }
}
