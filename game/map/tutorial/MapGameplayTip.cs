namespace Vantor;

/// <summary>The last tip in the city: suggests another auction when nothing else is left to do.</summary>
public class MapGameplayTip : TipComponent
{
    public override bool CheckActiveTip() => true;

    sealed class CityTip : ICityTip
    {
        public int Order => 10;

        public TipComponent Build(SceneObject owner) =>
            owner.Add<MapGameplayTip>(tip => tip.enableTipFeedbacks = owner.AddGloveFeedback(static () => World.Current.Scenes.FindObject("to the auctions")));
    }
}
