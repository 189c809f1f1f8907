namespace Vantor.UI;

partial class GenericCharacterDialog
{
    const float Figure = 540, MiddleFigure = 270, TopFigure = 176, BalloonWidth = 620, TailSize = 34;

    /// <summary>The position of the character and the speech bubble. Each one is relative to an anchor.</summary>
    /// <param name="Tail">The side (-1 left, 1 right, 0 none) and the height of the bubble's tail.</param>
    /// <param name="Inset">Width that the character takes from the speech bubble.</param>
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

    /// <summary>Builds the dialogue that reacts to events. It is above the pages of all scenes.</summary>
    public static GenericCharacterDialog Build(SceneObject layer) => layer.Add<GenericCharacterDialog>(dialog =>
    {
        dialog.container = layer;
        dialog.defaultCharacterDialogView = templates[CharacterDialogType.NONE];
        dialog.characterDialogDictionaryType = templates;
    });

    static CharacterDialogView BuildView(SceneObject parent, CharacterDialogType type)
    {
        var place = layouts[type];
        var home = parent.Child("talk").FillParent();
        return home.Add<CharacterDialogView>(view =>
        {
            var window = home.Child("window").FillParent();
            var fade = window.Child("fade").FillParent();
            fade.Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
            view.fadeButton = OutsideTapCloser.AddTo(fade, view.OnFadeClicked);
            view.fadeBack = fade.Add<BackButtonUI>(back => back.button = view.fadeButton);
            var balloon = window.Child("balloon");
            // small characters are part of the speech bubble, large ones stand at the edge of the screen
            var speaker = (place.Size < Figure ? balloon : window).Person(CharacterType.NONE, ExpressionType.NONE, place.Size, CharacterSize.HALF);
            speaker.onAwake = false;
            view.characterUI = speaker;
            BuildBalloon(view, balloon, place);
            speaker.Object.PinAt(place.SpeakerSpot, new(place.Size), place.Speaker);
            var pop = home.AddWindowTransition(window, balloon);
            pop.groups = [.. pop.groups, speaker.Object.Add<ScaleTransition>(static one =>
            {
                one.movementTime = 0.32f;
                one.tweenType = Ease.BackOut;
                one.scaleRefs = [new Vector3(0.8f), Vector3.One];
            }), home.Add<AudioTransition>(static one => one.sound.audioClip = AudioList.CHARACTER_SWIPE_VAR1)];
            pop.SetState(false);
            view.uiPage = pop.AsPage();
        });
    }

    static void BuildBalloon(CharacterDialogView view, SceneObject balloon, DialogLayout place)
    {
        balloon.PinAt(place.BalloonSpot, new(BalloonWidth + place.Inset, 120), place.Balloon);
        balloon.Add<TextureLayer>();
        balloon.Add<BoxGraphic>(static shape => shape.Style = Theme.Panel with { Radius = 26 });
        balloon.Add<ColumnLayout>(column =>
        {
            column.Padding = new Insets(Theme.SpacingL + place.Inset, Theme.SpacingL, Theme.SpacingL, Theme.SpacingXL);
            column.Spacing = Theme.SpacingM;
        });
        balloon.Add<AutoSize>(static fit => fit.Height = true);
        balloon.Add<Button>(button => button.Clicked.Add(view.OnBalloonClicked));
        if (place.Tail.X != 0)
            Tail(balloon, place.Tail);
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

    /// <summary>Creates the tail that points at the character: a rotated square, partly behind the speech bubble.</summary>
    static void Tail(SceneObject balloon, Vector2 side)
    {
        var tail = balloon.Child("tail").PinAt(new(side.X < 0 ? 0 : 1, side.Y), new(TailSize), new(side.X < 0 ? -TailSize / 2 + 4 : TailSize / 2 - 4, 0));
        tail.LocalAngles = new(0, 0, 45);
        tail.Add<TextureLayer>();
        // has the colour of the speech bubble's gradient at this height
        tail.AddBackground(new() { Fill = Colour.Lerp(Theme.PaperBelow, Theme.Paper, side.Y), Radius = 5 });
    }
}
