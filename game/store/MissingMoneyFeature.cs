namespace Vantor;

/// <summary>Answers, in every scene, whoever can't pay.</summary>
public sealed class MissingMoneyFeature : IFeature
{
    public void AddTo(World world)
    {
        var home = new SceneObject("missing money");
        home.KeepAcrossScenes();
        home.Add<MissingMoney>();
    }
}
