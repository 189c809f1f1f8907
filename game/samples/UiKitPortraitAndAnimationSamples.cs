using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The sections with characters and with animations on the sample page of the interface kit.</summary>
static class UiKitPortraitAndAnimationSamples
{
    public static void BuildCharacterPortraits(SceneObject panel)
    {
        UICharacter introduction = null!;
        panel.AddRow(row =>
        {
            foreach (var (person, expression) in new[]
            {
                (CharacterType.MAYA, ExpressionType.HAPPY), (CharacterType.ROGER, ExpressionType.ANGRY), (CharacterType.GRACE, ExpressionType.SURPRISED),
                (CharacterType.LIAM, ExpressionType.SLEEPY), (CharacterType.KAREN, ExpressionType.KING_OF_THE_AUCTION),
            })
            {
                var portrait = row.AddCharacter(person, expression, 96);
                portrait.characterFaceIcon!.CatchesTouches = true;
                portrait.Object.Add<Button>(button => button.Clicked.Add(() => introduction.FillCharacter(person, expression).Forget())).AddClickSound();
            }
        });
        introduction = panel.AddEmptyCharacterCard();
        introduction.FillCharacter(CharacterType.MAYA, ExpressionType.HAPPY).Forget();
        panel.AddRow(row =>
        {
            foreach (var model in (string[])["red_roadster", "brass_gramophone", "island_sailboat"])
                row.AddCard(Theme.NeutralEdge, new(170, 160), card => card.AddSwingingModel(model, size: 150).Object.PinAt(Anchor.Centre, new(146), new(0, 2)));
        });
    }

    public static void BuildAnimations(SceneObject panel)
    {
        var canvas = panel.GetInParents<Canvas>()!.Object;
        var floating = canvas.Add<FloatingChangePosition>(created =>
        {
            created.popupChoice = canvas.AddChoicePopup();
            created.canListenToEvents = true;
        });
        panel.AddRow(row =>
        {
            Button floatingTextButton = null!, questionButton = null!;
            floatingTextButton = row.AddButton(ButtonStyle.Accent, GetUiKitText("rising_words"),
                () => EffectFactory.FloatingTextTemplate.Take(canvas).InitializeAndPlay("<sprite=0> +40",
                    floatingTextButton.Object.Position, Colour.White), 170);
            questionButton = row.AddButton(ButtonStyle.Navigation, GetUiKitText("ask"), () => Send(
                new TriggerFloatingView(GetUiKitText("question"), GetUiKitText("offer"), GetUiKitText("sell"), GetUiKitText("keep"),
                    floating.ClosePopup, floating.ClosePopup, questionButton.Object)), 170);
        });
        panel.AddRow(row =>
        {
            foreach (var (name, material) in new (string, ColourEffect?)[] { ("royal_crown", null),
                ("toy_train", ColourEffect.ForLockedContent), ("jade_frog", new ColourEffect(0, new Colour(0.16f, 0.2f, 0.31f))) })
                row.AddCard(Theme.NeutralEdge, new(96, 112), card =>
                {
                    var picture = card.AddPicture(Icons.GetPortrait(name), 84).Object.PinAt(Anchor.Centre, size: new(84), offset: new(0, 2));
                    picture.Add<CachedUiLayer>();
                    picture.Add<ShineEffect>();
                    if (material is not null)
                        card.Add<OverrideMaterialController>().SetMaterial(material);
                });
            var heart = row.AddChild("heart").SetSize(96, 96).AddIcon("heart", 64).Object;
            heart.PinAt(Anchor.Centre, size: new(64));
            heart.Add<CachedUiLayer>();
            heart.Add<Utils.AutoScale>(static scale =>
            {
                scale.frequency = 4;
                scale.minMaxScale = new(0.85f, 1.1f);
            });
        });
    }
}
