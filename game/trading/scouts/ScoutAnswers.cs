namespace Vantor.Scout;

/// <summary>Updates the scout's data from every response, so that it is right again after a response was lost.</summary>
sealed class ScoutAnswers : AnswerRecord<RuntimeScoutData>
{
    protected override void Update(RuntimeScoutData record) => Containers.Get<RuntimePlayerDataScriptable>().Data.playerScout = record;
}
