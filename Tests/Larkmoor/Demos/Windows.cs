using Engine.Demos;

namespace Larkmoor.Demos;

/// <summary>Windows of all kinds, messages and waiting, to choose from a menu; among them a book with every control at work.</summary>
public sealed class Windows : Demo
{
    public override void Build()
    {
        InstancesManager.CreateInstanceManager();
        SampleTemplates.Mount();
        SampleStarter.Show("Menu");
    }
}
