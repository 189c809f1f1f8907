namespace Vantor.Server;

/// <summary>An answer as it leaves the server, and as it is kept for the case that its request comes again.</summary>
public sealed record Reply(int Status, byte[] Json)
{
    public static Reply Of(object answer) => new(StatusCodes.Status200OK,
        answer as byte[] ?? JsonSerializer.SerializeToUtf8Bytes(answer, answer.GetType(), GameJson.Options));

    public static Reply Of(Refusal refusal) => new(refusal.Status,
        JsonSerializer.SerializeToUtf8Bytes(new Problem(refusal.Code, refusal.Message), GameJson.Options));

    sealed record Problem(int code, string detail);
}
