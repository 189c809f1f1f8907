namespace Vantor.Server;

static class Chance
{
    extension(Random chance)
    {
        /// <summary>One of some choices, each as likely as the others.</summary>
        public T Pick<T>(IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];
    }
}
