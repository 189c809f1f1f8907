namespace Vantor.UI;

partial class GenericCharacterDialog
{
    const float Figure = 540, MiddleFigure = 270, TopFigure = 176, BalloonWidth = 620, TailSize = 34;

    /// <summary>The positions of the character and the speech bubble in one layout of a message.</summary>
    /// <param name="Tail">The position of the bubble's tail.
    /// X is -1 for the left side, 1 for the right side and 0 for no tail. Y is the height, from 0 to 1.</param>
    /// <param name="Inset">The width that the character takes up inside the speech bubble.</param>
    readonly record struct DialogLayout(float Size, Vector2 SpeakerSpot, Vector2 Speaker, Vector2 BalloonSpot, Vector2 Balloon, Vector2 Tail, float Inset = 0);

    static readonly Dictionary<CharacterDialogType, DialogLayout> layouts = new()
    {
        [CharacterDialogType.NONE] = new(Figure, new(0, 0), new(30, -46), new(0, 0.5f), new(530, -20), new(-1, 0.62f)),
        [CharacterDialogType.LEFT] = new(Figure, new(0, 0), new(30, -46), new(0, 0.5f), new(530, 40), new(-1, 0.4f)),
        [CharacterDialogType.RIGHT] = new(Figure, new(1, 0), new(-30, -46), new(1, 0.5f), new(-530, 40), new(1, 0.4f)),
        [CharacterDialogType.TOP] = new(TopFigure, new(0, 0), new(12, 6), new(0.5f, 1), new(0, -104), default, TopFigure),
        [CharacterDialogType.MIDDLE] = new(MiddleFigure, new(0.5f, 1), new(0, MiddleFigure), new(0.5f), new(0, -90), default),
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
        var viewObject = parent.Child("talk").FillParent();
        return viewObject.Add<CharacterDialogView>(view =>
        {
            var window = viewObject.Child("window").FillParent();
            var fade = window.Child("fade").FillParent();
            fade.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            view.fadeButton = OutsideTapCloser.AddTo(fade, view.OnFadeClicked);
            view.fadeBack = fade.Add<BackButtonUI>(back => back.button = view.fadeButton);
            var balloon = window.Child("balloon");
            // a small character is shown inside the speech bubble, a large one at the edge of the screen
            var speaker = (layout.Size < Figure ? balloon : window).Person(CharacterType.NONE, ExpressionType.NONE, layout.Size, CharacterSize.HALF);
            speaker.onAwake = false;
            view.characterUI = speaker;
            BuildBalloon(view, balloon, layout);
            speaker.Object.PinAt(layout.SpeakerSpot, new(layout.Size), layout.Speaker);
            var pop = viewObject.AddWindowTransition(window, balloon);
            pop.groups = [.. pop.groups, speaker.Object.Add<ScaleTransition>(static transition =>
            {
                transition.movementTime = 0.32f;
                transition.tweenType = Ease.BackOut;
                transition.scaleRefs = [new Vector3(0.8f), Vector3.One];
            }), viewObject.Add<AudioTransition>(static transition => transition.sound.audioClip = AudioList.CHARACTER_SWIPE_VAR1)];
            pop.SetState(false);
            view.uiPage = pop.AsPage();
        });
    }

    static void BuildBalloon(CharacterDialogView view, SceneObject balloon, DialogLayout layout)
    {
        balloon.PinAt(layout.BalloonSpot, new(BalloonWidth + layout.Inset, 120), layout.Balloon);
        balloon.Add<TextureLayer>();
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 26 });
        balloon.Add<ColumnLayout>(column =>
        {
            column.Padding = new Insets(Theme.SpacingL + layout.Inset, Theme.SpacingL, Theme.SpacingL, Theme.SpacingXL);
            column.Spacing = Theme.SpacingM;
        });
        balloon.Add<AutoSize>(static fit => fit.Height = true);
        balloon.Add<Button>(button => button.Clicked.Add(view.OnBalloonClicked));
        if (layout.Tail.X != 0)
            Tail(balloon, layout.Tail);
        view.messageBallon = balloon.Child("message").SetSize(height: 96);
        view.textMessage = view.messageBallon.Text("", Theme.Body with { Size = 24, MinSize = 14, LineHeight = 1.25f });
        view.textMessage.Object.FillParent();
        view.textTypewriter = view.messageBallon.Add<TypewriterTextUI>(type =>
        {
            type.targetText = view.textMessage;
            type.revealSpeed = 0.022f;
            type.playsVoice = true;
        });
        var icons = balloon.Row(null, Theme.SpacingM, name: "icons");
        icons.Get<RowLayout>()!.StretchesChildren = false;
        icons.Get<RowLayout>()!.Alignment = new(0.5f);
        (view.iconParent, view.iconImage) = Icon(icons);
        (view.iconParent2, view.iconImage2) = Icon(icons);
        var buttons = balloon.Row(null, Theme.SpacingS, name: "buttons");
        buttons.Get<RowLayout>()!.DistributesSpace = true;
        view.dismissButton = buttons.ActionButton(ButtonStyle.Secondary, "", width: -1, name: "dismiss");
        view.adButton = buttons.AdButton("", "");
        view.priceButton = buttons.CostButton("", name: "price");
        view.acceptButton = buttons.ActionButton(ButtonStyle.Go, "", name: "accept").PressOnEnter();
        view.acceptBack = view.acceptButton.Object.Add<BackButtonUI>(back => back.button = view.acceptButton.button);
    }

    static (SceneObject Place, Image Image) Icon(SceneObject row)
    {
        var well = row.Child("icon").SetSize(112, 112);
        well.Add<BoxGraphic>(static shape => shape.Style = Theme.Well);
        var image = well.Picture(null, 96);
        image.Object.PinAt(new(0.5f), new(96));
        return (well, image);
    }

    /// <summary>Adds the speech bubble's tail, which points at the character.</summary>
    static void Tail(SceneObject balloon, Vector2 position)
    {
        var tail = balloon.Child("tail").PinAt(new(position.X < 0 ? 0 : 1, position.Y), new(TailSize),
            new(position.X < 0 ? -TailSize / 2 + 4 : TailSize / 2 - 4, 0));
        tail.LocalAngles = new(0, 0, 45);
        tail.Add<TextureLayer>();
        // use the colour that the speech bubble has at this height
        tail.AddBackground(new() { Fill = Colour.Lerp(Theme.PaperBelow, Theme.Paper, position.Y), Radius = 5 });
    }
}
