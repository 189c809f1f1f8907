using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>The section of the kit page with animations.</summary>
static class KitAnimationSection
{
    public static void People(SceneObject panel)
    {
        UICharacter introduced = null!;
        panel.Row(row =>
        {
            foreach (var (person, face) in new[]
            {
                (CharacterType.MAYA, ExpressionType.HAPPY), (CharacterType.ROGER, ExpressionType.ANGRY), (CharacterType.GRACE, ExpressionType.SURPRISED),
                (CharacterType.LIAM, ExpressionType.SLEEPY), (CharacterType.KAREN, ExpressionType.KING_OF_THE_AUCTION),
            })
            {
                var one = row.Person(person, face, 96);
                one.characterFaceIcon!.CatchesTouches = true;
                one.Object.Add<Button>(button => button.Clicked.Add(() => introduced.FillCharacter(person, face).Forget())).AddClickSound();
            }
        });
        introduced = panel.Introduction();
        introduced.FillCharacter(CharacterType.MAYA, ExpressionType.HAPPY).Forget();
        panel.Row(row =>
        {
            foreach (var model in (string[])["red_roadster", "brass_gramophone", "island_sailboat"])
                row.Card(Theme.QuietEdge, new(170, 160), card => card.TurningModel(model, 150).Object.PinAt(new(0.5f), new(146), new(0, 2)));
        });
    }

    public static void Moving(SceneObject panel)
    {
        var ground = panel.GetInParents<Canvas>()!.Object;
        var floating = ground.Add<FloatingChangePosition>(one =>
        {
            one.popupChoice = ground.ChoiceBox();
            one.canListenToEvents = true;
        });
        panel.Row(row =>
        {
            Button words = null!, ask = null!;
            words = row.Button(ButtonStyle.Go, Say("rising_words"),
                () => EffectFactory.FloatingText.Take(ground).InitializeAndPlay("<sprite=0> +40", words.Object.Position, Colour.White), 170);
            ask = row.Button(ButtonStyle.See, Say("ask"), () => Send(
                new TriggerFloatingView(Say("question"), Say("offer"), Say("sell"), Say("keep"), floating.ClosePopup, floating.ClosePopup, ask.Object)), 170);
        });
        panel.Row(row =>
        {
            foreach (var (name, material) in new (string, Material?)[] { ("royal_crown", null),
                ("toy_train", Material.Locked), ("jade_frog", new Material(0, new Colour(0.16f, 0.2f, 0.31f))) })
                row.Card(Theme.QuietEdge, new(96, 112), card =>
                {
                    var picture = card.Picture(Icons.Portrait(name), 84).Object.PinAt(new(0.5f), new(84), new(0, 2));
                    picture.Add<TextureLayer>();
                    picture.Add<ShineEffect>();
                    if (material is not null)
                        card.Add<OverrideMaterialController>().SetMaterial(material);
                });
            var heart = row.Child("heart").SetSize(96, 96).Icon("heart", 64).Object;
            heart.PinAt(new(0.5f), new(64));
            heart.Add<TextureLayer>();
            heart.Add<Utils.AutoScale>(static scale =>
            {
                scale.frequency = 4;
                scale.minMaxScale = new(0.85f, 1.1f);
            });
        });
    }
}
