namespace Vantor.Scout;

/// <summary>Search and swap as the server has them: also when the answer that told of them was lost.</summary>
sealed class ScoutAnswers : AnswerRecord<RuntimeScoutData>
{
    protected override void Update(RuntimeScoutData record) => Containers.Get<RuntimePlayerDataScriptable>().Data.playerScout = record;
}
