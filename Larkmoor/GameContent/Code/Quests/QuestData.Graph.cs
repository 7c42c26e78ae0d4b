namespace Larkmoor.Quests;

public sealed partial class QuestModel
{
    /// <content>A quest's weight is the number of quests before it that are not dismissed yet.</content>
    public sealed partial class QuestData
    {
        private int availabilityWeight;

        // Marks of the passes through the graph.
        private bool weightsInited, weightsDecremented;

        private void SetWeight(int weight)
        {
            availabilityWeight = Math.Max(weight, 0);
            if (availabilityWeight > 0 || State != QuestState.Unknown) return;
            State = QuestState.WaitingForFirstRegistration;
            registered = false;
        }

        /// <summary>Counts the ways that lead from here to each quest behind. Their weights must be 0 before.</summary>
        public void InitWeights()
        {
            var waiting = new Queue<QuestData>(50);
            waiting.Enqueue(this);
            while (waiting.TryDequeue(out var quest))
            {
                if (!quest.weightsInited) continue;
                quest.weightsInited = false;
                foreach (var child in quest.Childs)
                    if (child.weightsInited) waiting.Enqueue(child);
            }
            waiting.Enqueue(this);
            while (waiting.TryDequeue(out var quest))
            {
                if (quest.weightsInited) continue;
                quest.weightsInited = true;
                foreach (var child in quest.Childs)
                {
                    child.SetWeight(child.availabilityWeight + 1);
                    if (!child.weightsInited) waiting.Enqueue(child);
                }
            }
        }

        /// <summary>Tells the quests behind a dismissed one; what is dismissed already passes it on. So a game that was loaded comes out as it was.</summary>
        public void Complete()
        {
            weightsDecremented = false;
            var waiting = new Queue<QuestData>(50);
            waiting.Enqueue(this);
            while (waiting.TryDequeue(out var quest))
            {
                if (quest.State != QuestState.Dismissed || quest.weightsDecremented) continue;
                quest.weightsDecremented = true;
                foreach (var child in quest.Childs)
                {
                    child.SetWeight(child.availabilityWeight - 1);
                    waiting.Enqueue(child);
                }
            }
            foreach (var child in Childs) child.Register();
        }

        /// <summary>All quests before those that were saved are done: only the last of them are in a save.</summary>
        public static void SetupStates(params IEnumerable<QuestData>[] saved)
        {
            var waiting = new Queue<QuestData>(saved.SelectMany(static list => list).Where(static quest => quest.State != QuestState.Unknown).SelectMany(static quest => quest.Parents));
            while (waiting.TryDequeue(out var quest))
            {
                if (quest.weightsInited) continue;
                quest.weightsInited = true;
                quest.State = QuestState.Dismissed;
                foreach (var parent in quest.Parents) waiting.Enqueue(parent);
            }
        }

        public void TrimExcess()
        {
            Parents.TrimExcess();
            Childs.TrimExcess();
        }
    }
}
