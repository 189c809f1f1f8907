namespace Vantor;

/// <summary>Answers, in every scene, whoever can't pay.</summary>
public sealed class MissingMoneyFeature : IFeature
{
    public void AddTo(World world) => LastingSystems.Add<MissingMoney>(world);
}
