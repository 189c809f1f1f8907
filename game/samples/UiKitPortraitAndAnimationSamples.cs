using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The sections with characters and with animations on the sample page of the interface kit.</summary>
static class UiKitPortraitAndAnimationSamples
{
    /// <summary>Adds a row of characters, a card that introduces the character that was tapped, and a row of moving 3D models.</summary>
    public static void BuildCharacterPortraits(SceneObject panel)
    {
        var characterRow = panel.AddRow();
        var introductionCard = panel.AddEmptyCharacterCard();
        introductionCard.FillCharacter(CharacterType.MAYA, ExpressionType.HAPPY).Forget();

        AddCharacterButton(CharacterType.MAYA, ExpressionType.HAPPY);
        AddCharacterButton(CharacterType.ROGER, ExpressionType.ANGRY);
        AddCharacterButton(CharacterType.GRACE, ExpressionType.SURPRISED);
        AddCharacterButton(CharacterType.LIAM, ExpressionType.SLEEPY);
        AddCharacterButton(CharacterType.KAREN, ExpressionType.KING_OF_THE_AUCTION);

        var modelRow = panel.AddRow();
        foreach (var model in (string[])["red_roadster", "brass_gramophone", "island_sailboat"])
            modelRow.AddCard(Theme.NeutralEdge, new(170, 160), card =>
                card.AddSwingingModel(model, size: 150).Object.PinAt(Anchor.Centre, size: new(146), offset: new(0, 2)));

        void AddCharacterButton(CharacterType character, ExpressionType expression)
        {
            var portrait = characterRow.AddCharacter(character, expression, size: 96);
            portrait.characterFaceIcon!.CatchesTouches = true;
            var button = portrait.Object.Add<Button>();
            button.Clicked.Add(() => introductionCard.FillCharacter(character, expression).Forget());
            button.AddClickSound();
        }
    }

    /// <summary>Adds buttons that open floating texts, three pictures with a moving shine, and a beating heart.</summary>
    public static void BuildAnimations(SceneObject panel)
    {
        panel.AddRow(AddFloatingViewButtons);
        panel.AddRow(static row =>
        {
            var darkBlueTint = new ColourEffect(Tint: new Colour(0.16f, 0.2f, 0.31f));
            AddShiningPicture(row, "royal_crown", colourEffect: null);
            AddShiningPicture(row, "toy_train", ColourEffect.ForLockedContent);
            AddShiningPicture(row, "jade_frog", darkBlueTint);
            AddBeatingHeart(row);
        });
    }

    /// <summary>Adds a button from which a text rises, and one that opens a question beside itself.</summary>
    static void AddFloatingViewButtons(SceneObject row)
    {
        var canvas = row.GetInParents<Canvas>()!.Object;
        var questionPopup = AddQuestionPopup(canvas);
        AddButton(row, ButtonStyle.Accent, "rising_words", button => ShowRisingText(canvas, button.Position));
        AddButton(row, ButtonStyle.Navigation, "ask", button => AskQuestion(questionPopup, objectBesidePopup: button));
    }

    /// <summary>Adds a button. Its action gets the object of the button.</summary>
    static void AddButton(SceneObject row, ButtonStyle style, string textKey, Action<SceneObject> action)
    {
        Button button = null!;
        button = row.AddButton(style, GetUiKitText(textKey), () => action(button.Object), width: 170);
    }

    static void ShowRisingText(SceneObject canvas, Vector3 position)
    {
        var text = $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.SC)} +40";
        EffectFactory.FloatingTextTemplate.Take(canvas).InitializeAndPlay(text, position, Colour.White);
    }

    /// <summary>Adds a popup that opens when <see cref="TriggerFloatingView"/> is sent.</summary>
    static FloatingChangePosition AddQuestionPopup(SceneObject canvas) => canvas.Add<FloatingChangePosition>(popup =>
    {
        popup.popupChoice = canvas.AddChoicePopup();
        popup.canListenToEvents = true;
    });

    static void AskQuestion(FloatingChangePosition popup, SceneObject objectBesidePopup) => Send(new TriggerFloatingView(
        title: GetUiKitText("question"),
        message: GetUiKitText("offer"),
        yes: GetUiKitText("sell"),
        no: GetUiKitText("keep"),
        yesAction: popup.ClosePopup,
        noAction: popup.ClosePopup,
        referencePosition: objectBesidePopup));

    static void AddShiningPicture(SceneObject row, string pictureName, ColourEffect? colourEffect) =>
        row.AddCard(Theme.NeutralEdge, new(96, 112), card =>
        {
            var picture = card.AddPicture(Icons.GetModelPicture(pictureName), 84).Object.PinAt(Anchor.Centre, size: new(84), offset: new(0, 2));
            picture.Add<CachedUiLayer>();
            picture.Add<ShineEffect>();
            if (colourEffect is not null)
                card.Add<OverrideMaterialController>().SetMaterial(colourEffect);
        });

    static void AddBeatingHeart(SceneObject row)
    {
        var heart = row.AddChild("heart").SetSize(96, 96).AddIcon("heart", 64).Object;
        heart.PinAt(Anchor.Centre, size: new(64));
        heart.Add<CachedUiLayer>();
        heart.Add<Utils.AutoScale>(static scale =>
        {
            scale.frequency = 4;
            scale.minMaxScale = new(0.85f, 1.1f);
        });
    }
}
