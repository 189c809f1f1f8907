namespace Vantor;

/// <summary>There is nothing to sell, or somebody is on his way to buy: time for another auction.</summary>
public class MapGameplayTip : TipComponent
{
    public override bool CheckActiveTip() => !SpareFinds.AreThere || Containers.Get<RuntimePawnshopScriptable>().Data.HasItemsOnSale();

    sealed class InTown : ICityTip
    {
        public int Order => 10;

        public TipComponent Build(SceneObject owner) => owner.Add<MapGameplayTip>(tip => tip.enableTipFeedbacks = owner.GloveOn(static () => World.Current.Scenes.FindObject("to the auctions")));
    }
}
